import { appWide } from '@orsel/appwide/AppWideController';
import { accounts } from '@orsel/cloud/account/AccountController';
import { JPushService } from '@orsel/cloud/push/JPushService';
import { statistics } from '@orsel/cloud/statistics/BehaviorStatisticsController';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { logFault } from '@orsel/foundation/log/logFault';
import { Config } from '@orsel/foundation/session/Config';
import { phoneMask } from '@orsel/foundation/utils/StringUtils';
import type { ParamsOf } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { receiveLockMessage } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { BleService } from '@orsel/sanitizer/logic/BleService';
import { observable, runInAction } from 'mobx';
import { isBoundTheOldWay } from './store/cardRules';
import { checkIdleSession } from './store/checkIdleSession';
import { HomeStoreWithPrompts } from './store/HomeStoreWithPrompts';
import type { VisitorNews } from './store/VisitorNews';

const { GENERAL, DEVICE_KEY_STRONG_ALERT } = notifications.CARD_ANNOUNCEMENT_TYPE;

/** Somebody without a name goes by their number. */
const nameOfUser = () =>
  Config.getInstance().getUserName() || phoneMask(Config.getInstance().getAccount());

/** Milliseconds in the background after which the devices may have changed. */
const LONG_AWAY = 30_000;
/** Milliseconds until what is being drawn is on the screen. */
const ONE_FRAME = 20;

/**
 * The home tab, on which every signed-in user lands. It gets the channels to devices and pushes ready
 * and lets the account's checks run. What it does with devices, visitors and notifications stands in
 * the classes below it.
 */
export class CardHomePageStore extends HomeStoreWithPrompts {
  readonly name = 'CardHomePageStore';
  @observable accessor userNickname = nameOfUser();

  private appEnterBackgroundTime: number | undefined;

  constructor(private readonly params: ParamsOf<'cardHome'> = {}) {
    super();
    this.deviceList = params.devices ?? [];
    this.listUnderWay = params.list?.whole;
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
          this.showMeanwhile(devices);
        }
      });
    }
    // None of it is needed for the cards of the last visit, which are being drawn.
    this.after(ONE_FRAME, () => this.start());
    this.checkNotifications();
  }

  private listen() {
    JPushService.getInstance().init();
    this.addListener(EventType.EVENT_TYPE_ON_GLOBAL_PRESS, () => checkIdleSession(this));
    this.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, this.followDevices);
    this.addListener(EventType.EVENT_TYPE_ON_DELETE_DEVICE, this.followDevices);
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, (push) =>
      this.onReceivePushMessage(push),
    );
    this.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, (notice) => {
      if (this.isListKnown || this.deviceList.length > 0) {
        this.onNoticeClick(notice);
      } else {
        // It is about a device, and none has come yet: `onDevices` sees to it.
        Config.getInstance().setNoticeData(notice);
      }
    });
    this.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, () => {
      this.userNickname = nameOfUser();
    });
    this.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, (news) =>
      this.tellOfVisitor(news),
    );
  }

  private tellOfVisitor({ title, content }: VisitorNews) {
    this.pageView.showNews({
      headerTitle: title,
      content,
      confirmBtnTxt: strings('common.confirmTxt'),
    });
  }

  private async start() {
    if (this.params.from === 'splashPage') {
      this.checkKey();
    }
    const areKeptShown = this.showKeptDevices();
    await this.prepareLocks();
    if (this.hasEnded) {
      return;
    }
    PeripheralBleService.getInstance().init(receiveLockMessage);
    BleService.getInstance().init();
    areKeptShown.then(() => this.lookForVisitors());
    if (Config.getInstance().getNewUser()) {
      this.pageView.navigate('setNewPersonalInfo');
    }
    // Nobody waits for the rest, and a phone has only a few requests under way at a time.
    await this.refreshDeviceList();
    if (!this.hasEnded) {
      this.checkAccount();
    }
  }

  private checkAccount() {
    const config = Config.getInstance();
    if (!config.getHasRequestAnnouncement()) {
      config.setHasRequestAnnouncement(true);
      this.fetchAnnouncements(GENERAL);
    }
    this.checkNewerApp();
    const app = appWide();
    this.request(app.checkDeviceKeyIsComplete(), {
      take: (lost) => {
        if (lost !== 0) {
          this.whenCalm(() => this.pageView.toLostKeyAlertPage());
        }
      },
      isAsked: false,
    });
    // How these end concerns nobody here.
    cards().getAppInfo();
    statistics().collectKeyUsageInformation();
    app.reportAvailableKeyIds();
    app.uploadAppLocalLanguage();
  }

  private checkKey() {
    this.request(accounts().checkKeyLabelState(), {
      take: (isUsable) => {
        if (!isUsable) {
          Log_W("The user's key is gone from this phone: they have to sign in again");
          this.pageView.sessionExpireToLoginPage();
        }
      },
      // That the cloud can't be reached, the cards' warning says.
      isAsked: false,
    });
  }

  /** The cards that the phone has kept will do, whatever becomes of the cloud's list. */
  private lookForVisitors() {
    if (!this.hasEnded) {
      this.handleNoticeData();
      this.askForVisitors();
    }
  }

  /** A start has drawn the first of them already. Without them the cloud's list will do. */
  private async showKeptDevices() {
    await DBUtils.mend().catch((fault) => logFault('The database was not looked over', fault));
    const { data } = await cards().getKeptDeviceList();
    this.showMeanwhile(data?.devices ?? []);
  }

  /** Until the cloud has told them all. */
  private showMeanwhile(devices: readonly CardDeviceInfoModel[]) {
    if (devices.length > 0 && !this.isListKnown && !this.hasEnded) {
      runInAction(() => this.showDevices(devices));
    }
  }

  private async prepareLocks() {
    try {
      await PeripheralBleService.getInstance().initData(
        Config.getInstance().getUserInfo()?.userId ?? 0,
      );
    } catch (failure) {
      Log_W('The way to the locks is not ready', failure);
    }
  }

  override onAppStateChanged(): void {
    if (!this.appStateActive) {
      this.appEnterBackgroundTime = Date.now();
      this.remoteVideoPushNoticeData = null;
      return;
    }
    if (this.appEnterBackgroundTime && Date.now() - this.appEnterBackgroundTime > LONG_AWAY) {
      this.followDevices();
    }
    this.askForVisitors();
  }

  protected override onDevices(): void {
    super.onDevices();
    this.handleNoticeData();
    appWide().submitCacheApiData();

    const config = Config.getInstance();
    if (!config.getHasRequestDeviceKeyStrongAlert() && this.deviceList.some(isBoundTheOldWay)) {
      config.setHasRequestDeviceKeyStrongAlert(true);
      this.fetchAnnouncements(DEVICE_KEY_STRONG_ALERT);
    }
  }
}
