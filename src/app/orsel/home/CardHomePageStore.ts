import { AccountController } from '@orsel/cloud/account/AccountController';
import type { Announcement, MessageRow } from '@orsel/cloud/api/answers/account';
import { JPushService } from '@orsel/cloud/push/JPushService';
import type { PushEvent } from '@orsel/cloud/push/PushEvent';
import { BehaviorStatisticsController } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { phoneMask } from '@orsel/foundation/utils/StringUtils';
import type { CurrentUnlockTasks } from '@orsel/generallock/remoteUnlock';
import { strings } from '@orsel/i18n/strings';
import { receiveLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { UpgradeCheck } from '@orsel/lockfamilies/appwide/appUpgrade';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import { observable } from 'mobx';
import { CardController } from './devices/CardController';
import type { DeviceList } from './devices/deviceList';
import { isBoundTheOldWay } from './store/cardRules';
import { checkIdleSession } from './store/checkIdleSession';
import { HomeStoreWithPrompts } from './store/HomeStoreWithPrompts';

const { GENERAL, DEVICE_KEY_STRONG_ALERT } = notifications.CARD_ANNOUNCEMENT_TYPE;

/** How a visitor was answered by somebody else, or at the lock. */
interface VisitorNews {
  readonly title: string;
  readonly content: string;
}

/** Somebody without a name goes by their number. */
const nameOfUser = () =>
  Config.getInstance().getUserName() || phoneMask(Config.getInstance().getAccount());

/** Milliseconds in the background after which the devices may have changed. */
const LONG_AWAY = 30_000;

/**
 * The home tab, on which every signed-in user lands. It gets the channels to devices and pushes ready
 * and lets the account's checks run. What it does with devices, visitors and notifications stands in
 * the classes below it.
 */
export class CardHomePageStore extends HomeStoreWithPrompts {
  readonly name = 'CardHomePageStore';
  @observable accessor userNickname = nameOfUser();

  private appEnterBackgroundTime: number | undefined;

  protected override results = {
    [DomainType.CARD_GET_HOME_DEVICE_LIST]: (list: DeviceList) => this.onDeviceList(list),
    [DomainType.GET_MY_MESSAGE_LIST]: (newest: readonly MessageRow[]) =>
      this.onNewestMessage(newest),
    [DomainType.DELETE_LOCK]: (lockSn: string) => this.onLockDeleted(lockSn),
    [DomainType.SMART_LOCK_LOCAL_UNBIND_LOCK]: (lockSn: string) => this.onLockDeleted(lockSn),
    [DomainType.SANITIZER_LOCAL_UNBIND]: this.refreshDeviceList,
    [DomainType.SANITIZER_LOCAL_DELETE_USER]: this.refreshDeviceList,
    [DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK]: (
      visitors: CurrentUnlockTasks,
    ) => this.onVisitors(visitors),
    [DomainType.CARD_GET_ANNOUNCEMENT_LIST]: (list: readonly Announcement[]) =>
      this.onAnnouncements(list),
    [DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_V2]: (check?: UpgradeCheck) =>
      this.whenCalm(() => this.onGetAppUpgrade(check)),
    [DomainType.CARD_GET_CHECK_ALLOW_NOTIFICATION]: (isAllowed: boolean) => {
      if (!isAllowed) {
        this.whenCalm(() => this.askForNotifications());
      }
    },
    [DomainType.ACCOUNT_CHECK_KEY_LABEL_STATUS_ACCOUNT]: (isUsable: boolean) => {
      if (!isUsable) {
        Log_W("The user's key is gone from this phone: they have to sign in again");
        this.pageView.sessionExpireToLoginPage();
      }
    },
  };

  protected override failures = {
    [DomainType.CARD_GET_HOME_DEVICE_LIST]: () => {
      this.isRefreshing = false;
      this.isListKnown = true;
      this.hasListFailed = true;
    },
    // Most of the cloud's refusals have no words of their own here.
    [DomainType.SANITIZER_LOCAL_UNBIND]: ({ displayMessage }: BaseException) => {
      if (!displayMessage) {
        this.pageView.showHUDMessage(strings('errorMessage.optError'));
      }
    },
  };

  /** `from`: "splashPage" when the user was found signed in. */
  constructor(private readonly from?: string) {
    super();
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.listen();
    if (this.from === 'splashPage') {
      AccountController.getInstance().checkKeyLabelState(this);
    }
    this.start();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    CardController.getInstance().checkAllowNotification(this);
  }

  private listen() {
    this.addListener(EventType.EVENT_TYPE_ON_GLOBAL_PRESS, () => checkIdleSession(this));
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, this.refreshDeviceList);
    this.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, this.refreshDeviceList);
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push: PushEvent) =>
      this.onReceivePushMessage(push),
    );
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice: NoticeData) =>
      this.onNoticeClick(notice),
    );
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userNickname = nameOfUser();
    });
    this.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, (news?: VisitorNews) => {
      if (news) {
        this.pageView.showWarnPopup({
          headerTitle: news.title,
          content: news.content,
          confirmBtnTxt: strings('common.confirmTxt'),
        });
      }
    });
  }

  private async start() {
    const config = Config.getInstance();
    const locks = PeripheralBleService.getInstance();
    try {
      await locks.initData(config.getUserInfo()?.userId ?? 0);
    } catch (failure) {
      Log_W('The way to the locks is not ready', failure);
    }
    if (this.hasEnded) {
      return;
    }
    locks.init(receiveLockMessage);
    BleService.getInstance().init();
    JPushService.getInstance().init();
    this.getDevices();

    if (!config.getHasRequestAnnouncement()) {
      config.setHasRequestAnnouncement(true);
      CardController.getInstance().getAnnouncementList(this, GENERAL);
    }
    if (config.getNewUser()) {
      this.pageView.navigate('setNewPersonalInfo');
    }
    const app = LocalManagerController.getInstance();
    app.checkAPPUpgradeV2(this, true);
    app.checkDeviceKeyIsComplete(this);
    CardController.getInstance().getAppInfo(this);
    BehaviorStatisticsController.getInstance().collectKeyUsageInformation(this);
    app.reportAvailableKeyIds(this);
    app.uploadAppLocalLanguage(this);
  }

  override onAppStateChanged(): void {
    if (!this.appStateActive) {
      this.appEnterBackgroundTime = Date.now();
      this.remoteVideoPushNoticeData = null;
      return;
    }
    if (this.appEnterBackgroundTime && Date.now() - this.appEnterBackgroundTime > LONG_AWAY) {
      this.getDevices();
    }
    if (!this.remoteVideoPushNoticeData) {
      this.askForVisitors();
    }
  }

  private onDeviceList({ local, devices }: DeviceList) {
    this.deviceList = devices;
    if (local) {
      // The cloud's list is on its way.
      return;
    }
    this.isRefreshing = false;
    this.isListKnown = true;
    this.hasListFailed = false;
    this.handleNoticeData();
    if (!this.appHasLaunchRequestRemoteTasks) {
      this.appHasLaunchRequestRemoteTasks = true;
      this.askForVisitors();
    }
    LocalManagerController.getInstance().submitCacheApiData(this);

    const config = Config.getInstance();
    if (!config.getHasRequestDeviceKeyStrongAlert() && devices.some(isBoundTheOldWay)) {
      config.setHasRequestDeviceKeyStrongAlert(true);
      CardController.getInstance().getAnnouncementList(this, DEVICE_KEY_STRONG_ALERT);
    }
  }
}
