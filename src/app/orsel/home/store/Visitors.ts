import type { RemoteUnlockTask } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { getOpenVisits, isDoorScreenFocused } from '@orsel/framework/lock/doorScreens';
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

interface Visit {
  /** `TOLVIN`, `GENERAL`, or `BY_SERIAL` for D1 locks and locks of an unknown family. */
  readonly kind: number;
  /** Device ID for `GENERAL`, otherwise serial number. */
  readonly lockId: string | undefined;
}

/** Opens the screen for a visitor who rings at a door. */
export class Visitors {
  /**
   * Set when a popup tells the user that this phone can't answer a visitor. The app then doesn't check for
   * visitors until it has been in the background.
   */
  private remoteVideoPushNoticeData: NoticeData | null = null;
  private isNavigating = false;
  /**
   * The last visit that the user has seen at each lock. The screen for this visit doesn't open again until
   * the app returns from the background. Maps the lock's serial number to the visit's `tid`; undefined
   * matches any visit.
   */
  private readonly lastSeenVisitors = new Map<string, string | undefined>();
  private visitAtUnknownLock: Visit | undefined;
  private readonly retry: RetryWithBackoff;

  constructor(
    private readonly home: HomeStoreWithDevices,
    private readonly opener: CardOpener,
  ) {
    this.retry = new RetryWithBackoff(home, () => this.checkForVisitors());
  }

  /** Checks for another visitor when a visitor's screen closes. */
  listen(): void {
    const onVisitsChange = (visits: ReturnType<typeof getOpenVisits>) => {
      this.recordSeen(visits);
      if (visits.length === 0) {
        this.checkForVisitors();
      }
    };
    this.home.addCleanup(reaction(getOpenVisits, onVisitsChange, { equals: compareStructural }));
  }

  onAppStateChanged(): void {
    if (this.home.appStateActive) {
      this.lastSeenVisitors.clear();
      this.recordSeen(getOpenVisits());
      this.checkForVisitors();
    } else {
      this.remoteVideoPushNoticeData = null;
    }
  }

  /** Opens the screen of the next visitor, if there is one. */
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
      isBackground: true,
    });
  }

  onVisitorNotice(notice: NoticeData): void {
    // An open visitor screen handles the notification itself.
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

  private recordSeen(visits: ReturnType<typeof getOpenVisits>) {
    for (const { lock, tid } of visits) {
      // `tid` is empty on a screen that shows the door without a visitor.
      if (tid !== '') {
        this.lastSeenVisitors.set(lock, tid);
      }
    }
  }

  private hasSeen(task: RemoteUnlockTask): boolean {
    const { sn } = this.cardOf(visitOfTask(task)) ?? {};
    return (
      sn !== undefined &&
      this.lastSeenVisitors.has(sn) &&
      (this.lastSeenVisitors.get(sn) ?? task.tid) === task.tid
    );
  }

  private cardOf({ kind, lockId }: Visit): CardDeviceInfoModel | undefined {
    const { home } = this;
    return kind === GENERAL ? home.getLockInfoByDeviceId(lockId) : home.getLockInfoBySn(lockId);
  }

  private async navigateToVisit(visit: Visit) {
    const { home, opener } = this;
    const card = this.cardOf(visit);
    if (!card) {
      // The lock may have been shared with the user a moment ago.
      this.visitAtUnknownLock = visit;
      home.refreshDeviceList();
      return;
    }
    if (visit.kind === TOLVIN && card.showType === PHONE_NOT_AUTH) {
      this.remoteVideoPushNoticeData = { type: visit.kind, data: visit.lockId };
      this.offerAuthorisation();
      return;
    }
    // Closes a popup about an earlier visitor.
    home.pageView.overlays.detachedWarnView.hide();
    this.isNavigating = true;
    try {
      await (visit.kind === GENERAL && card.supportH5Video
        ? opener.features.answerVisitor(card)
        : opener.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE));
    } finally {
      this.isNavigating = false;
    }
  }

  /** The lock doesn't know this phone, so the user can't open the door. Offers to add the lock. */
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
  lockId: ringingLockId(notice),
});

/** Keeps the first request of each lock, because the visitor's screen shows only that one. */
const firstOfEachLock = (tasks: readonly RemoteUnlockTask[]) =>
  tasks.filter((task) => task === tasks.find((other) => lockIdOf(other) === lockIdOf(task)));

const lockIdOf = (task: RemoteUnlockTask) => visitOfTask(task).lockId;

/** Only requests from General locks have a device ID. */
const visitOfTask = ({ deviceId, caller }: RemoteUnlockTask): Visit =>
  deviceId ? { kind: GENERAL, lockId: deviceId } : { kind: BY_SERIAL, lockId: caller };
