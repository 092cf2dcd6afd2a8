import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { isDoorScreenFocused, openVisits } from '@orsel/framework/lock/doorScreens';
import { ringingLockId } from '@orsel/framework/lock/listenForRings';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { compareStructural, reaction } from 'mobx';
import { type CardOpener, JumpType } from './CardOpener';
import type { HomeStoreWithDevices } from './HomeStoreWithDevices';
import { RetryWithBackoff } from './RetryWithBackoff';

const {
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: BY_SERIAL,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: GENERAL,
} = notifications;
const { LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH: PHONE_NOT_AUTH } = locks;

/** At which lock somebody waits: its device id for `GENERAL`, else its serial. */
interface Visit {
  readonly kind: number;
  readonly lock: string | undefined;
}

/** Somebody rings at a door and asks to be let in. */
export class Visitors {
  /** A tapped request that this phone can't answer. The user has read so. */
  private remoteVideoPushNoticeData: NoticeData | null = null;
  /** The way to a visitor has begun: no other comes in between. */
  private isNavigating = false;
  /**
   * The last visitor at each door that the user has been at since they came back to the app, by the lock's
   * serial: nothing tears them back there. Without a `tid` it was whoever waits.
   */
  private readonly seen = new Map<string, string | undefined>();
  /** Waits at a lock that the next list of devices may bring. */
  private visitAtUnknownLock: Visit | undefined;
  private readonly retry: RetryWithBackoff;

  constructor(
    private readonly home: HomeStoreWithDevices,
    private readonly opener: CardOpener,
  ) {
    this.retry = new RetryWithBackoff(home, () => this.checkForVisitors());
  }

  /** Who has seen to one visitor hears of the next. */
  listen(): void {
    const follow = (visits: ReturnType<typeof openVisits>) => {
      this.recordSeen(visits);
      if (visits.length === 0) {
        this.checkForVisitors();
      }
    };
    this.home.untilUnmount(reaction(openVisits, follow, { equals: compareStructural }));
  }

  onAppStateChanged(): void {
    if (this.home.appStateActive) {
      this.seen.clear();
      this.recordSeen(openVisits());
      this.checkForVisitors();
    } else {
      this.remoteVideoPushNoticeData = null;
    }
  }

  /** Nobody has pressed for it. So a failure is no news, and the cloud is asked again. */
  checkForVisitors(): void {
    if (!this.home.appStateActive || this.remoteVideoPushNoticeData) {
      return;
    }
    this.home.request(generalLocks().getCurrentRemoteUnlockTask(), {
      onSuccess: (tasks) => {
        this.retry.reset();
        const next = firstOfEachLock(tasks).find((task) => !this.hasSeen(task));
        if (next && !this.isNavigating && !isDoorScreenFocused()) {
          this.navigateToVisit(visitOfTask(next));
        }
      },
      onFailure: () => this.retry.schedule(),
      isUserInitiated: false,
    });
  }

  /** It says at which lock; the visitor's screen finds out the rest, and nobody waits for both. */
  onVisitorNotice(notice: NoticeData): void {
    // Otherwise the screen there answers it.
    if (!isDoorScreenFocused()) {
      this.navigateToVisit(visitOfNotice(notice));
    }
  }

  onDevicesLoaded(): void {
    const { visitAtUnknownLock } = this;
    this.visitAtUnknownLock = undefined;
    if (visitAtUnknownLock && this.cardOf(visitAtUnknownLock) && !isDoorScreenFocused()) {
      this.navigateToVisit(visitAtUnknownLock);
    }
  }

  private recordSeen(visits: ReturnType<typeof openVisits>) {
    for (const { lock, tid } of visits) {
      // Who only looks at the door has seen to nobody.
      if (tid !== '') {
        this.seen.set(lock, tid);
      }
    }
  }

  private hasSeen(task: RemoteUnlockTask): boolean {
    const { sn } = this.cardOf(visitOfTask(task)) ?? {};
    return sn !== undefined && this.seen.has(sn) && (this.seen.get(sn) ?? task.tid) === task.tid;
  }

  private cardOf({ kind, lock }: Visit): CardDeviceInfoModel | undefined {
    const { home } = this;
    return kind === GENERAL ? home.getLockInfoByDeviceId(lock) : home.getLockInfoBySn(lock);
  }

  private async navigateToVisit(visit: Visit) {
    const { home, opener } = this;
    const card = this.cardOf(visit);
    if (!card) {
      // Somebody may have shared the lock with the user a moment ago.
      this.visitAtUnknownLock = visit;
      home.refreshDeviceList();
      return;
    }
    if (visit.kind === TOLVIN && card.showType === PHONE_NOT_AUTH) {
      this.remoteVideoPushNoticeData = { type: visit.kind, data: visit.lock };
      this.offerAuthorisation();
      return;
    }
    // What was said of an earlier visitor is not to hide them.
    home.pageView.overlays.anyScreenView.hide();
    this.isNavigating = true;
    try {
      await (visit.kind === GENERAL && card.supportH5Video
        ? opener.features.answerVisitor(card)
        : opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE));
    } finally {
      this.isNavigating = false;
    }
  }

  /** The lock doesn't know this phone, so its user can't let anybody in. */
  private offerAuthorisation() {
    const { pageView } = this.home;
    pageView.showPopupOnAnyScreen({
      headerTitle: strings('cardHomePage.remoteUnlockRequest'),
      content: strings('cardHomePage.remoteUnlockRequestTip'),
      canBtnTxt: strings('common.confirmTxt'),
      confirmBtnTxt: strings('cardHomePage.remoteUnlockRequestAdd'),
      confirmBtnOnPress: () => pageView.gotoAddDevicesPage(),
    });
  }
}

const visitOfNotice = (notice: NoticeData): Visit => ({
  kind: Number(notice.type),
  lock: ringingLockId(notice),
});

/** The visitor's screen shows only the first request of a lock. */
const firstOfEachLock = (tasks: readonly RemoteUnlockTask[]) =>
  tasks.filter((task) => task === tasks.find((other) => lockOf(other) === lockOf(task)));

const lockOf = (task: RemoteUnlockTask) => visitOfTask(task).lock;

/** Only General locks go by their device id. */
const visitOfTask = ({ deviceId, caller }: RemoteUnlockTask): Visit =>
  deviceId ? { kind: GENERAL, lock: deviceId } : { kind: BY_SERIAL, lock: caller };
