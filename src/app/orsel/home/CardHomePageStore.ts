import { appWide } from '@orsel/appwide/AppWideController';
import { accounts } from '@orsel/cloud/account/AccountController';
import { JPushService } from '@orsel/cloud/push/JPushService';
import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import { Config } from '@orsel/foundation/session/Config';
import { saveHomeTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { phoneMask } from '@orsel/foundation/utils/StringUtils';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { handleLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import { observable, runInAction } from 'mobx';
import { CardOpener } from './store/CardOpener';
import { hasLegacyBinding } from './store/cardRules';
import { checkIdleSession } from './store/checkIdleSession';
import { HomeStoreWithDevices } from './store/HomeStoreWithDevices';
import { Notices } from './store/Notices';
import { RetryWithBackoff } from './store/RetryWithBackoff';
import { requestWithRetry } from './store/requestWithRetry';
import { StartPrompts } from './store/StartPrompts';
import type { VisitOutcomeMessage } from './store/VisitOutcomeMessage';
import { Visitors } from './store/Visitors';

const userDisplayName = () =>
  Config.getInstance().getUserName() || phoneMask(Config.getInstance().getAccount());

/** The device list is refreshed if the app was in the background for longer than this. */
const STALE_AFTER_MS = 30_000;
const FRAME_MS = 20;

/** Store of the home tab. Also starts the lock connections and push messages. */
export class CardHomePageStore extends HomeStoreWithDevices {
  readonly name = 'CardHomePageStore';
  @observable accessor userNickname = userDisplayName();

  readonly opener = new CardOpener(this);
  private readonly visitors = new Visitors(this, this.opener);
  readonly notices = new Notices(this, this.opener, this.visitors);
  private readonly prompts = new StartPrompts(this);

  private readonly prepareLocksRetry = new RetryWithBackoff(this, async () => {
    if (await this.prepareLocks()) {
      // The previous list was incomplete, because the phone's keys were missing.
      this.invalidateDeviceList();
    }
  });
  private enteredBackgroundAt = Date.now();

  constructor(private readonly params: ParamsOf<'cardHome'> = {}) {
    super();
    this.deviceList = params.devices ?? [];
    this.pendingList = params.list?.fullList;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.listen();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (this.params.list) {
      // Waits for the list that the sign-in has already requested.
      this.refreshDeviceList();
      this.params.list.firstCards.then((devices) => {
        // A cached list is more complete than these few cards.
        if (this.deviceList.length === 0) {
          this.showPreliminaryDevices(devices);
        }
      });
    }
    // Shows the cards from `params.devices` before the requests start.
    this.runAfter(FRAME_MS, () => this.start());
    this.prompts.checkNotificationPermission();
  }

  private listen() {
    this.visitors.listen();
    JPushService.getInstance().init();
    this.addListener(EventType.EVENT_TYPE_ON_GLOBAL_PRESS, () => checkIdleSession(this));
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, this.invalidateDeviceList);
    this.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, this.invalidateDeviceList);
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) =>
      this.notices.onReceivePushMessage(push),
    );
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) => {
      if (this.isListLoaded || this.deviceList.length > 0) {
        this.notices.onNoticeClick(notice);
      } else {
        // Keeps the notification until the devices have loaded.
        Config.getInstance().setNoticeData(notice);
      }
    });
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userNickname = userDisplayName();
    });
    this.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, (message) =>
      this.showVisitOutcome(message),
    );
  }

  private showVisitOutcome({ title, content }: VisitOutcomeMessage) {
    this.pageView.showAlert({
      headerTitle: title,
      content,
      confirmBtnTxt: strings('common.confirmTxt'),
    });
  }

  private async start() {
    if (this.params.from === 'splashPage') {
      this.checkKey();
    }
    const cachedDevicesShown = this.showCachedDevices();
    await this.prepareLocks();
    if (this.isUnmounted) {
      return;
    }
    PeripheralBleService.getInstance().init(handleLockMessage);
    BleService.getInstance().init();
    cachedDevicesShown.then(() => this.handlePendingVisitors());
    if (Config.getInstance().getNewUser()) {
      this.pageView.navigate('setNewPersonalInfo');
    }
    // Phones limit the number of parallel requests, so the less urgent ones wait for the list.
    await this.refreshDeviceList();
    if (!this.isUnmounted) {
      this.startBackgroundTasks();
    }
  }

  private startBackgroundTasks() {
    this.prompts.start();
    requestWithRetry(this, () => appWide().reportAvailableKeyIds());
    requestWithRetry(this, () => appWide().uploadAppLocalLanguage());
    // Caches the information for other screens.
    cards().getAppInfo();
    statistics().collectKeyUsageInformation();
  }

  /**
   * Signs the user out if the phone has lost their key. Not needed right after a sign-in, which restores the
   * key.
   */
  private checkKey() {
    requestWithRetry(
      this,
      () => accounts().checkKeyLabelState(),
      (isUsable) => {
        if (!isUsable) {
          Log_W("The user's key is missing on this phone, so they have to sign in again");
          this.pageView.sessionExpireToLoginPage();
        }
      },
    );
  }

  /** Handles visitors as soon as the cached cards are shown, without waiting for the cloud's list. */
  private handlePendingVisitors() {
    if (!this.isUnmounted) {
      this.notices.handleNoticeData();
      this.visitors.checkForVisitors();
    }
  }

  /** Loads all cached cards. `params.devices` contains only the first few. */
  private async showCachedDevices() {
    await DBUtils.repair().catch((error) =>
      logUnexpectedError('The database could not be checked', error),
    );
    const { data } = await cards().getCachedDeviceList();
    this.showPreliminaryDevices(data?.devices ?? []);
  }

  private showPreliminaryDevices(devices: readonly CardDeviceInfoModel[]) {
    if (devices.length > 0 && !this.isListLoaded && !this.isUnmounted) {
      runInAction(() => this.showDevices(devices));
    }
  }

  /** Loads the phone's keys for the locks. */
  private async prepareLocks(): Promise<boolean> {
    try {
      await PeripheralBleService.getInstance().initData(
        Config.getInstance().getUserInfo()?.userId ?? 0,
      );
      return true;
    } catch (error) {
      Log_W('The connection to the locks could not be prepared', error);
      this.prepareLocksRetry.schedule();
      return false;
    }
  }

  override onAppStateChanged(): void {
    if (!this.appStateActive) {
      this.enteredBackgroundAt = Date.now();
    } else if (this.isOutdated || Date.now() - this.enteredBackgroundAt > STALE_AFTER_MS) {
      this.invalidateDeviceList();
    }
    this.visitors.onAppStateChanged();
  }

  override onReturn(): void {
    this.refreshDeviceList();
  }

  protected override onDevicesLoaded(): void {
    this.visitors.onDevicesLoaded();
    this.notices.handleNoticeData();
    appWide().submitCacheApiData();
    saveHomeTimeZone();
    if (this.deviceList.some(hasLegacyBinding)) {
      this.prompts.warnAboutLegacyBinding();
    }
  }
}
