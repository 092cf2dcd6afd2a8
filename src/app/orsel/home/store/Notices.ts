import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import { noticeRecord } from '@orsel/cloud/push/parseNoticeData';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { notifications } from '@orsel/foundation/constants/notifications';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { textOf } from '@orsel/foundation/utils/parseJsonObject';
import { otherSignInOf } from '@orsel/framework/failures/handleExpiredSession';
import { ringing } from '@orsel/framework/lock/listenForRings';
import { imagesOf } from '@orsel/framework/lock/viewerRecords';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { RecordList } from '@orsel/generallock/records/DeviceDynamicRecord';
import { strings } from '@orsel/i18n/strings';
import { type CardOpening, JumpType } from './CardOpener';
import { type HomeStoreWithDevices, lacksProfile } from './HomeStoreWithDevices';
import { readStayAlarm } from './parseStayAlarm';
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
    private readonly opening: CardOpening,
    private readonly visitors: Visitors,
  ) {}

  onReceivePushMessage(push: PushEvent): void {
    switch (push.type) {
      case HOME_PUSH_TYPE_SHOW_WARN_POP:
        this.home.pageView.showJPushMessagePopup(push);
        this.home.followDevices();
        break;
      case HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS:
      case HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS:
        this.home.followDevices();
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
    if (!tapped || !(this.home.isListKnown || ringing.has(typeOf(tapped)))) {
      return;
    }
    config.clearNoticeData();
    // The cloud has just answered, so whoever has signed in elsewhere did so before this session.
    if (otherSignInOf(tapped) === undefined) {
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
        this.showActivity(tapped, strings('cardHomePage.thiefAlarmTitle'), RecordList.ALARM);
        break;
      case notice.HOME_NOTIFY_TYPE_FREEZE_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.freezeWarningTitle'), RecordList.ALARM);
        break;
      case notice.HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.openDoorEvent'), RecordList.OPERATE);
        break;
      case notice.HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY:
        this.showActivity(tapped, strings('cardHomePage.closeDoorEvent'), RecordList.OPERATE);
        break;
      case notice.HOME_NOTIFY_TYPE_SERVICE_EXPIRE:
        this.opening.checkIsSupportDevice(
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
        this.home.followDevices();
        break;
    }
  }

  /** Leads to what has happened at the lock; `recordType` is the list that tells it. */
  private showActivity(tapped: NoticeData, noticeType: string, currentRecordType: number) {
    const lockInfo = this.home.getLockInfoByDeviceId(textOf(noticeRecord(tapped)?.deviceId));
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
    } else if (lacksProfile(lockInfo)) {
      // Nobody knows yet whether it has such a list. One of the next answers of the cloud brings what it can do.
      Config.getInstance().setNoticeData(tapped);
    }
  }

  /** Somebody lingers at the door: leads to their picture. */
  private showStayAlarm(tapped: NoticeData) {
    const alarm = readStayAlarm(tapped.data);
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
      const { imageDatas, currentIndex } = imagesOf(
        generalLocks().disposeWarningRecord([alarm], card),
      );
      const configInfo = await this.home.whileLoading(generalLocks().getDeviceConfigInfo(card), {
        isSeenEverywhere: true,
      });
      if (!this.home.hasEnded && !this.home.ways.isGivenUp) {
        this.home.pageView.pushImageViewer(imageDatas, currentIndex, configInfo);
      }
    });
  }

  /** Who may not open the lock's screen is to see nothing of its door by this way either. */
  private showLockNotice(card: CardDeviceInfoModel, noticeType: string, onClick: () => void) {
    if (this.opening.mayUse(card)) {
      this.home.pageView.showTopNoticePop({
        headerTitle: strings('common.pushMessagePopDefaultHeaderTitle'),
        content: strings('cardHomePage.lockNoticePopContent', { lockName: card.name, noticeType }),
        onClick,
      });
    }
  }
}
