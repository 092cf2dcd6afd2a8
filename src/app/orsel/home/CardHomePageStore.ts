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

/** Somebody without a name goes by their number. */
const nameOfUser = () =>
  Config.getInstance().getUserName() || phoneMask(Config.getInstance().getAccount());

/** Milliseconds in the background after which the devices may have changed. */
const STALE_AFTER_MS = 30_000;
/** Milliseconds until what is being drawn is on the screen. */
const ONE_FRAME = 20;

/** The home tab, on which every signed-in user lands. It gets the channels to devices and pushes ready. */
export class CardHomePageStore extends HomeStoreWithDevices {
  readonly name = 'CardHomePageStore';
  @observable accessor userNickname = nameOfUser();

  readonly opener = new CardOpener(this);
  private readonly visitors = new Visitors(this, this.opener);
  readonly notices = new Notices(this, this.opener, this.visitors);
  private readonly prompts = new StartPrompts(this);

  private readonly lockRetry = new RetryWithBackoff(this, async () => {
    if (await this.prepareLocks()) {
      // Without the ids of the phone's keys the cloud has told only some of them.
      this.invalidateDeviceList();
    }
  });
  private leftAt = Date.now();

  constructor(private readonly params: ParamsOf<'cardHome'> = {}) {
    super();
    this.deviceList = params.devices ?? [];
    this.pendingList = params.list?.whole;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.listen();
  }

  override componentDidMount(): void {
    super.componentDidMount();
    if (this.params.list) {
      this.refreshDeviceList();
      this.params.list.first.then((devices) => {
        // Whoever was here before has found all that the phone has kept.
        if (this.deviceList.length === 0) {
          this.showUntilLoaded(devices);
        }
      });
    }
    // None of it is needed for the cards of the last visit, which are being drawn.
    this.runAfter(ONE_FRAME, () => this.start());
    this.prompts.checkNotifications();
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
        // It is about a device, and none has come yet: `onDevices` sees to it.
        Config.getInstance().setNoticeData(notice);
      }
    });
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userNickname = nameOfUser();
    });
    this.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, (news) =>
      this.showVisitOutcome(news),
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
    // Nobody waits for the rest, and a phone has only a few requests under way at a time.
    await this.refreshDeviceList();
    if (!this.isUnmounted) {
      this.checkAccount();
    }
  }

  private checkAccount() {
    this.prompts.begin();
    requestWithRetry(this, () => appWide().reportAvailableKeyIds());
    requestWithRetry(this, () => appWide().uploadAppLocalLanguage());
    // How these end concerns nobody here.
    cards().getAppInfo();
    statistics().collectKeyUsageInformation();
  }

  /** That the cloud can't be reached, the cards' warning says. */
  private checkKey() {
    requestWithRetry(
      this,
      () => accounts().checkKeyLabelState(),
      (isUsable) => {
        if (!isUsable) {
          Log_W("The user's key is gone from this phone: they have to sign in again");
          this.pageView.sessionExpireToLoginPage();
        }
      },
    );
  }

  /** The cards that the phone has kept will do, whatever becomes of the cloud's list. */
  private handlePendingVisitors() {
    if (!this.isUnmounted) {
      this.notices.handleNoticeData();
      this.visitors.checkForVisitors();
    }
  }

  /** A start has drawn the first of them already. Without them the cloud's list will do. */
  private async showCachedDevices() {
    await DBUtils.repair().catch((error) =>
      logUnexpectedError('The database was not looked over', error),
    );
    const { data } = await cards().getCachedDeviceList();
    this.showUntilLoaded(data?.devices ?? []);
  }

  /** Until the cloud has told them all. */
  private showUntilLoaded(devices: readonly CardDeviceInfoModel[]) {
    if (devices.length > 0 && !this.isListLoaded && !this.isUnmounted) {
      runInAction(() => this.showDevices(devices));
    }
  }

  /** Until it has succeeded, the phone has no key for any lock. Tells whether it has. */
  private async prepareLocks(): Promise<boolean> {
    try {
      await PeripheralBleService.getInstance().initData(
        Config.getInstance().getUserInfo()?.userId ?? 0,
      );
      return true;
    } catch (error) {
      Log_W('The way to the locks is not ready', error);
      this.lockRetry.schedule();
      return false;
    }
  }

  override onAppStateChanged(): void {
    if (!this.appStateActive) {
      this.leftAt = Date.now();
    } else if (this.isOutdated || Date.now() - this.leftAt > STALE_AFTER_MS) {
      this.invalidateDeviceList();
    }
    this.visitors.onAppStateChanged();
  }

  override onReturn(): void {
    // Each device's own screen is ahead of its card.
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
