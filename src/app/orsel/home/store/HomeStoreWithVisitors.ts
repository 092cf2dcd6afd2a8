import type { RemoteUnlockTask } from '@orsel/cloud/api/answers/locks';
import { noticeRecord } from '@orsel/cloud/push/noticeRecord';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { textOf } from '@orsel/foundation/utils/jsonRecord';
import { LockUserPurpose } from '@orsel/framework/lock/LockUserPurpose';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { CurrentUnlockTasks } from '@orsel/generallock/remoteUnlock';
import { strings } from '@orsel/i18n/strings';
import { HomeStoreWithOpening, JumpType } from './HomeStoreWithOpening';

const {
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: TOLVIN,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: BY_SERIAL,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: GENERAL,
} = notifications;

/** Who is on one of these deals with a visitor already. */
const withVisitor: ReadonlySet<string | undefined> = new Set<RouteName>([
  'catEyePhotoUnlock',
  'remoteUnlock',
  'catEyeVideoUnlock',
  'remoteOpt',
  'remoteVideoWebViewPage',
]);

/** At which lock somebody waits: its device id for `GENERAL`, else its serial. */
interface Visit {
  readonly kind: number;
  readonly lock: string | undefined;
}

/** Somebody rings at a door and asks to be let in. */
export abstract class HomeStoreWithVisitors extends HomeStoreWithOpening {
  /** The devices are known, and whoever waited at their doors has been asked for. */
  protected appHasLaunchRequestRemoteTasks = false;
  /** A tapped request, until the cloud has told what waits. */
  protected remoteVideoPushNoticeData: NoticeData | null = null;

  protected askForVisitors(): void {
    this.request(
      GeneralLocalManagerController.getInstance().getCurrentRemoteUnlockTask(),
      (visitors) => this.onVisitors(visitors),
    );
  }

  protected onVisitorNotice(notice: NoticeData): void {
    this.remoteVideoPushNoticeData = notice;
    if (!this.appHasLaunchRequestRemoteTasks) {
      return;
    }
    if (this.cardOf(visitOfNotice(notice))?.supportH5Video) {
      this.askForVisitors();
    } else {
      // The notification says at which lock; its screen finds out the rest, and nobody waits for both.
      this.onVisitors({ remoteTasks: [], keySn: '' });
    }
  }

  private cardOf(visit: Visit | undefined): CardDeviceInfoModel | undefined {
    return visit?.kind === GENERAL
      ? this.getLockInfoByDeviceId(visit.lock)
      : this.getLockInfoBySn(visit?.lock);
  }

  private onVisitors({ remoteTasks, keySn }: CurrentUnlockTasks): void {
    if (withVisitor.has(Config.getInstance().getCurrentRouteName())) {
      return;
    }
    const notice = this.remoteVideoPushNoticeData;
    const visit = notice ? visitOfNotice(notice) : visitOfTask(remoteTasks[0]);
    const card = this.cardOf(visit);
    if (visit?.kind === TOLVIN && card?.showType === locks.LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH) {
      this.offerAuthorisation();
      return;
    }
    this.remoteVideoPushNoticeData = null;
    if (card && visit?.kind === GENERAL && card.supportH5Video) {
      card.keySn = keySn;
      this.getCurrentLockUserInfo(card, LockUserPurpose.VISITOR);
    } else {
      this.checkIsSupportDevice(card, JumpType.JUMP_TYPE_TO_REMOTE_UNLOCK_PAGE);
    }
  }

  /** The lock doesn't know this phone, so its user can't let anybody in. */
  private offerAuthorisation() {
    this.pageView.showWarnPopup({
      headerTitle: strings('cardHomePage.remoteUnlockRequest'),
      content: strings('cardHomePage.remoteUnlockRequestTip'),
      canBtnTxt: strings('common.confirmTxt'),
      confirmBtnTxt: strings('cardHomePage.remoteUnlockRequestAdd'),
      confirmBtnOnPress: () => this.pageView.gotoAddDevicesPage(),
    });
  }
}

function visitOfNotice(notice: NoticeData): Visit {
  const kind = Number(notice.type);
  return { kind, lock: kind === GENERAL ? textOf(noticeRecord(notice)?.deviceId) : notice.data };
}

/** Only General locks go by their device id. */
function visitOfTask(task: RemoteUnlockTask | undefined): Visit | undefined {
  return (
    task &&
    (task.deviceId
      ? { kind: GENERAL, lock: task.deviceId }
      : { kind: BY_SERIAL, lock: task.caller })
  );
}
