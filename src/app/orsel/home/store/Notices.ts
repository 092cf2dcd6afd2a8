import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import { parseNoticeData } from '@orsel/cloud/push/parseNoticeData';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { otherSignInFromNotice } from '@orsel/framework/failures/handleExpiredSession';
import { ringNoticeTypes } from '@orsel/framework/lock/listenForRings';
import { toImageViewerParams } from '@orsel/framework/lock/viewerRecords';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { RecordType } from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import { type CardOpener, JumpType } from './CardOpener';
import { type HomeStoreWithDevices, isMissingProfile } from './HomeStoreWithDevices';
import { parseStayAlarm } from './parseStayAlarm';
import type { Visitors } from './Visitors';

const {
  HOME_PUSH_TYPE_SHOW_WARN_POP,
  HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS,
  HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS,
  ...notice
} = notifications;

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

/** Numbers that some phones hand on as text. */
const typeOf = ({ type }: NoticeData) => Number.parseInt(String(type), 10);

/** Pushes that come while the app runs, and notifications that the user taps. */
export class Notices {
  constructor(
    private readonly home: HomeStoreWithDevices,
    private readonly opener: CardOpener,
    private readonly visitors: Visitors,
  ) {}

  onReceivePushMessage(push: PushEvent): void {
    switch (push.type) {
      case HOME_PUSH_TYPE_SHOW_WARN_POP:
        this.home.pageView.showJPushMessagePopup(push);
        this.home.invalidateDeviceList();
        break;
      case HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS:
      case HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS:
        this.home.invalidateDeviceList();
        break;
    }
  }

  /**
   * The notification whose tap has started the app, once the cloud has told the devices. Only for a visitor
   * the kept ones will do.
   */
  handleNoticeData(): void {
    const config = Config.getInstance();
    const tapped = config.getNoticeData();
    if (!tapped || !(this.home.isListLoaded || ringNoticeTypes.has(typeOf(tapped)))) {
      return;
    }
    config.clearNoticeData();
    // The cloud has just answered, so whoever has signed in elsewhere did so before this session.
    if (otherSignInFromNotice(tapped) === undefined) {
      this.onNoticeClick(tapped);
    }
  }

  onNoticeClick(tapped: NoticeData): void {
    const type = typeOf(tapped);
    switch (type) {
      case notice.HOME_NOTIFY_TYPE_REMOTE_UNLOCK:
      case notice.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1:
      case notice.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL:
        this.visitors.onVisitorNotice({ ...tapped, type });
        break;
      case notice.HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL:
        this.showStayAlarm(tapped);
        break;
      case notice.THEFT_PUSH_TO_APP:
      case notice.HOME_NOTIFY_TYPE_PRY_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.thiefAlarmTitle'), RecordType.ALARM);
        break;
      case notice.HOME_NOTIFY_TYPE_FREEZE_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.freezeWarningTitle'), RecordType.ALARM);
        break;
      case notice.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.openDoorEvent'), RecordType.OPERATE);
        break;
      case notice.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.closeDoorEvent'), RecordType.OPERATE);
        break;
      case notice.HOME_NOTIFY_TYPE_SERVICE_EXPIRE:
        this.opener.checkIsSupportDevice(
          this.home.getLockInfoByDeviceId(tapped.deviceId),
          JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE,
        );
        break;
      case notice.HOME_NOTIFY_TYPE_SERVICE_CHANGE:
        if (tapped.text) {
          this.home.pageView.showTopMessagePop({ message: tapped.text });
        }
        break;
      case notice.HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE:
        // It may be an old one, and another app may have made it up: the cloud knows. The login tells
        // what it says, should the session have ended.
        Config.getInstance().setNoticeData(tapped);
        this.home.invalidateDeviceList();
        break;
    }
  }

  /** Leads to what has happened at the lock; `recordType` is the list that tells it. */
  private showActivity(tapped: NoticeData, noticeType: string, currentRecordType: number) {
    const lockInfo = this.home.getLockInfoByDeviceId(
      stringOrUndefined(parseNoticeData(tapped)?.deviceId),
    );
    if (lockInfo?.architectureType !== General) {
      return;
    }
    if (lockInfo.supportDeviceDynamic) {
      this.showLockNotice(lockInfo, noticeType, () =>
        this.home.pageView.navigate('generalLockDeviceDynamicPage', {
          lockInfo,
          currentRecordType,
        }),
      );
    } else if (isMissingProfile(lockInfo)) {
      // Nobody knows yet whether it has such a list. One of the next answers of the cloud brings what it can do.
      Config.getInstance().setNoticeData(tapped);
    }
  }

  /** Somebody lingers at the door: leads to their picture. */
  private showStayAlarm(tapped: NoticeData) {
    const alarm = parseStayAlarm(tapped.data);
    const card = this.home.getLockInfoByDeviceId(alarm?.deviceId);
    if (!alarm || !card) {
      return;
    }
    let isOpened = false;
    this.showLockNotice(card, strings('cardHomePage.stayWarningTitle'), async () => {
      // The notice stays for a moment after a tap.
      if (isOpened) {
        return;
      }
      isOpened = true;
      const { imageDatas, currentIndex } = toImageViewerParams(
        generalLocks().disposeWarningRecord([alarm], card),
      );
      const configInfo = await this.home.showLoadingWhile(
        generalLocks().getDeviceConfigInfo(card),
        {
          isShownOnAnyScreen: true,
        },
      );
      if (!this.home.isUnmounted && !this.home.pendingTasks.isInCancelledTask) {
        this.home.pageView.pushImageViewer(imageDatas, currentIndex, configInfo);
      }
    });
  }

  /** Who may not open the lock's screen is to see nothing of its door by this way either. */
  private showLockNotice(card: CardDeviceInfoModel, noticeType: string, onClick: () => void) {
    if (this.opener.checkUsable(card)) {
      this.home.pageView.showTopNoticePop({
        headerTitle: strings('common.pushMessagePopDefaultHeaderTitle'),
        content: strings('cardHomePage.lockNoticePopContent', { lockName: card.name, noticeType }),
        onClick,
      });
    }
  }
}
