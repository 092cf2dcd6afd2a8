import type { RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { lockOfRing } from '@orsel/framework/lock/followRings';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { HomeStoreWithOpening, JumpType } from './HomeStoreWithOpening';
import { SecondTries } from './SecondTries';

const {
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: BY_SERIAL,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: GENERAL,
} = notifications;
const { LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH: PHONE_NOT_AUTH } = locks;

/** Who is on one of these deals with a visitor already. */
const withVisitor: ReadonlySet<string | undefined> = new Set<RouteName>([
  'catEyePhotoUnlock',
  'remoteUnlock',
  'catEyeVideoUnlock',
  'remoteOpt',
  'remoteVideoWebViewPage',
]);

const isWithVisitor = () => withVisitor.has(Config.getInstance().getCurrentRouteName());

/** At which lock somebody waits: its device id for `GENERAL`, else its serial. */
interface Visit {
  readonly kind: number;
  readonly lock: string | undefined;
}

/** Somebody rings at a door and asks to be let in. */
export abstract class HomeStoreWithVisitors extends HomeStoreWithOpening {
  /** A tapped request that this phone can't answer. The user has read so. */
  protected remoteVideoPushNoticeData: NoticeData | null = null;
  /** The way to a visitor has begun: no other comes in between. */
  private isOnTheWay = false;
  /** Somebody may have rung while the user was with another visitor. */
  private hasMissedOne = false;
  /** Waits at a lock of which the phone knows nothing yet. */
  private stranger: Visit | undefined;
  private readonly visitorTries = new SecondTries(this, () => this.askForVisitors());

  /** Nobody has pressed for it. So a failure is no news, and the cloud is asked again. */
  protected askForVisitors(): void {
    if (!this.appStateActive || this.remoteVideoPushNoticeData) {
      return;
    }
    this.request(generalLocks().getCurrentRemoteUnlockTask(), {
      take: ([task]) => {
        this.visitorTries.end();
        if (task && !this.isOnTheWay && !isWithVisitor()) {
          this.leadTo(visitOfTask(task));
        }
      },
      onFailure: () => this.visitorTries.plan(),
      isAsked: false,
    });
  }

  /** It says at which lock; the visitor's screen finds out the rest, and nobody waits for both. */
  protected onVisitorNotice(notice: NoticeData): void {
    if (isWithVisitor()) {
      this.hasMissedOne = true;
    } else {
      this.leadTo(visitOfNotice(notice));
    }
  }

  override onReturn(): void {
    super.onReturn();
    if (this.hasMissedOne) {
      this.hasMissedOne = false;
      this.askForVisitors();
    }
  }

  protected override onDevices(): void {
    const { stranger } = this;
    this.stranger = undefined;
    if (stranger) {
      this.leadTo(stranger);
    }
  }

  private cardOf({ kind, lock }: Visit): CardDeviceInfoModel | undefined {
    return kind === GENERAL ? this.getLockInfoByDeviceId(lock) : this.getLockInfoBySn(lock);
  }

  private async leadTo(visit: Visit) {
    const card = this.cardOf(visit);
    if (!card) {
      this.stranger = this.isListKnown ? undefined : visit;
      return;
    }
    if (visit.kind === TOLVIN && card.showType === PHONE_NOT_AUTH) {
      this.remoteVideoPushNoticeData = { type: visit.kind, data: visit.lock };
      this.offerAuthorisation();
      return;
    }
    // Nothing older is to hide them.
    this.pageView.overlays.newsView.hide();
    this.isOnTheWay = true;
    try {
      await (visit.kind === GENERAL && card.supportH5Video
        ? this.features.answerVisitor(card)
        : this.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE));
    } finally {
      this.isOnTheWay = false;
    }
  }

  /** The lock doesn't know this phone, so its user can't let anybody in. */
  private offerAuthorisation() {
    this.pageView.showWhereverSeen({
      headerTitle: strings('cardHomePage.remoteUnlockRequest'),
      content: strings('cardHomePage.remoteUnlockRequestTip'),
      canBtnTxt: strings('common.confirmTxt'),
      confirmBtnTxt: strings('cardHomePage.remoteUnlockRequestAdd'),
      confirmBtnOnPress: () => this.pageView.gotoAddDevicesPage(),
    });
  }
}

const visitOfNotice = (notice: NoticeData): Visit => ({
  kind: Number(notice.type),
  lock: lockOfRing(notice),
});

/** Only General locks go by their device id. */
const visitOfTask = ({ deviceId, caller }: RemoteUnlockTask): Visit =>
  deviceId ? { kind: GENERAL, lock: deviceId } : { kind: BY_SERIAL, lock: caller };
