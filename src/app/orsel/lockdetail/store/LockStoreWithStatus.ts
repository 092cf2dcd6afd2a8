import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { jsonRecord } from '@orsel/foundation/utils/jsonRecord';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { LockStatusAnswer } from '@orsel/generallock/lockStatus';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { strings } from '@orsel/i18n/strings';
import { action, observable, observableStruct, runInAction } from 'mobx';
import { type LockState, Online } from '../LockState';
import type { LockDetailView } from './LockDetailView';
import { RepeatedQuestion } from './RepeatedQuestion';

const LOW_BATTERY = 10;
const ON = 1;

/** The state of a lock, asked for every three seconds while the user can see it. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  readonly timeoutInterval = 3000;
  /** What hasn't changed redraws nothing. */
  @observableStruct accessor deviceStatus: LockState;
  /** How the lock's camera is mounted and the like. */
  @observableStruct accessor configInfo: Readonly<Record<string, unknown>> | undefined;
  /** When the cloud last heard of the lock, as it said when the screen was opened. */
  @observable accessor activeTime: number | undefined;
  /** For a moment, each time the screen comes to the front. */
  @observable accessor showLockActiveTime = false;

  /** Pulled down, until the next records are there. */
  @observable accessor isRefreshing = false;

  readonly isD1: boolean;
  private isInFront = false;
  private isStatusNews = true;
  private hadShowPowerSavePop = false;
  private stopLoop = () => {};
  private readonly status = new RepeatedQuestion<LockStatusAnswer>(this, (answer) =>
    this.onStatus(answer),
  );

  protected override failures = {
    [DomainType.GENERAL_LOCK_LOCAL_GET_DEVICE_STATUS]: (failure: BaseException) =>
      this.onStatusFailure(failure),
  };

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.isD1 = lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isAwaited: !this.isD1 };
  }

  abstract getLastRecord(): void;

  // When it is asked for

  onShow(): void {
    this.isInFront = true;
    this.isStatusNews = true;
    this.startRequestDeviceStatusLoop();
  }

  onHide(): void {
    this.isInFront = false;
    this.stopLoop();
  }

  override onAppStateChanged(): void {
    this.stopLoop();
    if (this.appStateActive && this.isInFront) {
      // Whoever comes back to the app sees a state of long ago.
      this.askAnew();
      this.startRequestDeviceStatusLoop();
    }
  }

  /** The loop will ask soon enough: the user only has to see that. */
  @action onRefreshHandle(): void {
    this.isRefreshing = true;
  }

  startRequestDeviceStatusLoop(): void {
    this.stopLoop();
    this.stopLoop = this.every(this.timeoutInterval, () => this.askAnew());
  }

  /** Nobody tells the state of a D1 lock; what happens there does. */
  protected askAnew(): void {
    if (this.isD1) {
      this.getLastRecord();
    } else {
      this.getLockStatus();
    }
  }

  getLockStatus(): void {
    GeneralLocalManagerController.getInstance().getLockStatus(this.status.next(), this.lockInfo);
  }

  override onError(failure: BaseException): void {
    super.onError(failure);
    runInAction(() => {
      this.isRefreshing = false;
    });
  }

  // What comes of it

  private onStatus({ retData }: LockStatusAnswer) {
    // What the lock doesn't tell now counts as the list of devices told it.
    this.deviceStatus = { ...this.lockInfo.extData, ...retData };
    if (retData.configInfo) {
      this.configInfo = jsonRecord(retData.configInfo);
    }
    if (this.isStatusNews) {
      this.isStatusNews = false;
      this.showLockActiveTime = true;
      this.after(3000, () => {
        this.showLockActiveTime = false;
      });
    }
    this.getPowerSave(this.deviceStatus);
    this.getLastRecord();
  }

  get lastUpdate(): number | undefined {
    return Math.max(this.deviceStatus.activeTime ?? 0, this.activeTime ?? 0) || undefined;
  }

  private onStatusFailure({ code }: BaseException): void {
    if (Number(code) !== errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
      return;
    }
    // Also when the user comes back to the app there is nothing more to ask.
    this.onHide();
    this.pageView.showWarnPopup({
      headerTitle: strings('common.tipTxt'),
      content: strings('lockDetailPage.deviceUnbindTitle'),
      cancelable: false,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => {
        AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, true);
        this.pageView.goBack();
      },
    });
  }

  /** Once in a visit the user is told that the lock saves power and what it can't do meanwhile. */
  private async getPowerSave({ m_powerSave, batteryValue = 100, onlineV2 }: LockState) {
    const { supportPowerSave, deviceId } = this.lockInfo;
    const savesPower =
      m_powerSave === ON && batteryValue <= LOW_BATTERY && onlineV2 === Online.ASLEEP;
    if (!supportPowerSave || !savesPower || this.hadShowPowerSavePop) {
      return;
    }
    const settings = new UserSettingDao(Config.getInstance().getAccount());
    const silenced = await settings.getNoShowPowerSavePopDeviceList();
    if (!silenced.includes(deviceId) && !this.hadShowPowerSavePop && !this.hasEnded) {
      this.hadShowPowerSavePop = true;
      this.pageView.renderPowerSavePop();
    }
  }
}
