import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import { parseNoticeDetails } from '@orsel/cloud/push/parseNoticeDetails';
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
  ...noticeTypes
} = notifications;

const { General } = locks.LOCK_ARCHITECTURE_TYPE;

/** Some phones deliver the type as a string. */
const typeOf = ({ type }: NoticeData) => Number.parseInt(String(type), 10);

/** Handles push messages while the app is open, and tapped notifications. */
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
   * Handles the tapped notification that started the app. A notification about a visitor doesn't wait for the
   * cloud's device list, because the cached list is enough to find the lock.
   */
  handleNoticeData(): void {
    const config = Config.getInstance();
    const tapped = config.getNoticeData();
    if (!tapped || !(this.home.isListLoaded || ringNoticeTypes.has(typeOf(tapped)))) {
      return;
    }
    config.clearNoticeData();
    // The cloud has returned the device list, so this session is valid. A notification that the session has
    // ended is outdated.
    if (otherSignInFromNotice(tapped) === undefined) {
      this.onNoticeClick(tapped);
    }
  }

  onNoticeClick(tapped: NoticeData): void {
    const type = typeOf(tapped);
    switch (type) {
      case noticeTypes.HOME_NOTIFY_TYPE_REMOTE_UNLOCK:
      case noticeTypes.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1:
      case noticeTypes.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL:
        this.visitors.onVisitorNotice({ ...tapped, type });
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL:
        this.showStayAlarm(tapped);
        break;
      case noticeTypes.THEFT_PUSH_TO_APP:
      case noticeTypes.HOME_NOTIFY_TYPE_PRY_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.thiefAlarmTitle'), RecordType.ALARM);
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_FREEZE_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.freezeWarningTitle'), RecordType.ALARM);
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.openDoorEvent'), RecordType.OPERATE);
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.closeDoorEvent'), RecordType.OPERATE);
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_SERVICE_EXPIRE:
        this.opener.checkIsSupportDevice(
          this.home.getLockInfoByDeviceId(tapped.deviceId),
          JumpType.JUMP_TYPE_TO_DEVICE_DETAIL_PAGE,
        );
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_SERVICE_CHANGE:
        if (tapped.text) {
          this.home.pageView.showTopMessagePop({ message: tapped.text });
        }
        break;
      case noticeTypes.HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE:
        // The notification may be old or forged. If the session has really ended, this refresh opens the
        // sign-in screen, which shows the notification's details.
        Config.getInstance().setNoticeData(tapped);
        this.home.invalidateDeviceList();
        break;
    }
  }

  /** Shows a banner that opens the lock's records. */
  private showActivity(tapped: NoticeData, eventName: string, currentRecordType: number) {
    const lockInfo = this.home.getLockInfoByDeviceId(
      stringOrUndefined(parseNoticeDetails(tapped)?.deviceId),
    );
    if (lockInfo?.architectureType !== General) {
      return;
    }
    if (lockInfo.supportDeviceDynamic) {
      this.showLockNotice(lockInfo, eventName, () =>
        this.home.pageView.navigate('generalLockDeviceDynamicPage', {
          lockInfo,
          currentRecordType,
        }),
      );
    } else if (isMissingProfile(lockInfo)) {
      // It isn't known yet whether the lock has records. Tries again after the next refresh.
      Config.getInstance().setNoticeData(tapped);
    }
  }

  /** Shows a banner that opens the picture of a person lingering at the door. */
  private showStayAlarm(tapped: NoticeData) {
    const alarm = parseStayAlarm(tapped.data);
    const card = this.home.getLockInfoByDeviceId(alarm?.deviceId);
    if (!alarm || !card) {
      return;
    }
    let isOpened = false;
    this.showLockNotice(card, strings('cardHomePage.stayWarningTitle'), async () => {
      // The banner stays visible for a moment, so the user may tap it twice.
      if (isOpened) {
        return;
      }
      isOpened = true;
      const { imageDatas, currentIndex } = toImageViewerParams(
        generalLocks().disposeWarningRecord([alarm], card),
      );
      // The image viewer needs to know how the lock's camera is rotated.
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

  /** Shows a banner, or the reason if the user has no access to the lock. */
  private showLockNotice(card: CardDeviceInfoModel, eventName: string, onClick: () => void) {
    if (this.opener.checkUsable(card)) {
      this.home.pageView.showTopNoticePop({
        headerTitle: strings('common.pushMessagePopDefaultHeaderTitle'),
        content: strings('cardHomePage.lockNoticePopContent', {
          lockName: card.name,
          noticeType: eventName,
        }),
        onClick,
      });
    }
  }
}
