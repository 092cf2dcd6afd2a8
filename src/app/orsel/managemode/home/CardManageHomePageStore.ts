import { cards } from '@orsel/devices/CardController';
import { deviceProfile as constants } from '@orsel/foundation/constants/deviceProfile';
import type { LockMessageHandlers } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, observable, runInAction } from 'mobx';
import { LockClock } from '../LockClock';
import { ManagementSessionStore } from '../ManagementSessionStore';
import { LockOverview } from './LockOverview';

const { Tolvin_F8SERIES, Tolvin_F8C } = constants.DEVICE_PROFILE.DeviceModel;
const modelsWithoutLog: readonly (string | undefined)[] = [Tolvin_F8SERIES, Tolvin_F8C];

/** Monitors the lock for all screens of management mode, because the home screen stays open below them. */
export class CardManageHomePageStore extends ManagementSessionStore {
  readonly name = 'CardManageHomePageStore';
  readonly overview = new LockOverview(this);
  readonly clock = new LockClock(this);
  /** URL of a picture of the lock. */
  @observable accessor lockLogo = '';

  protected override readonly lockMessageHandlers: LockMessageHandlers = {
    [ble.BLE_P_CMD_UPDATE_CHECK_RET]: ({ retCode }) => this.showFirmwareCheckResult(retCode),
    [ble.BLE_CMD_LOG_CLEAR_EVENTS_RET]: ({ retCode }) => {
      if (retCode === 0) {
        this.overview.clearLogs();
      }
    },
  };

  get hasLog(): boolean {
    return !modelsWithoutLog.includes(this.deviceProfile?.DeviceModel);
  }

  get supportWearKey(): boolean {
    return tolvinLocks().getDeviceSupportWearKey(managedLock().featuresProfile);
  }

  override componentDidMount(): void {
    this.loadProfiles();
  }

  /** Opens the main page instead of the previous screen. */
  protected override leaveAfterDisconnect(): void {
    this.exitManage();
  }

  override onReturn(): void {
    this.overview.load();
  }

  @actionBound async refresh(): Promise<void> {
    await this.overview.load();
    if (this.overview.hasFailed) {
      this.pageView.showHUDMessage(strings('errorMessage.optError'));
    }
  }

  /** Loads the profiles, which define the lock's features. After a failure, management mode ends. */
  private async loadProfiles() {
    const { DeviceModel, UIProfile, FeaturesProfile } = this.deviceProfile ?? {};
    const { data: profiles } =
      this.deviceProfile && DeviceModel && UIProfile && FeaturesProfile
        ? await cards().getFeaturesAndUIProfileByDeviceProfile(
            this.deviceProfile,
            managedLock().lockSn,
          )
        : {};
    if (this.isUnmounted) {
      return;
    }
    if (!profiles) {
      this.showProfileError();
      return;
    }
    runInAction(() => {
      managedLock().UIProfile = profiles.uiProfile;
      managedLock().featuresProfile = profiles.featuresProfile;
      const picture = profiles.uiProfile.DeviceDetail?.[0]?.Icon;
      this.lockLogo = typeof picture === 'string' ? picture : '';
    });
    await this.overview.load();
  }

  private showProfileError() {
    this.showOnManagementScreens({
      warnIcon: timeOutIcon,
      content: '获取资源文件失败，请稍后再试',
      confirmBtnTxt: inChinese.confirm,
      confirmBtnOnPress: () => this.exitManage(),
    });
  }

  /**
   * `result`: 0 or 1 if the lock is downloading new firmware. The popup calls it an "update" after 0, an
   * "upgrade" after 1.
   */
  private showFirmwareCheckResult(result: number) {
    if (tolvinLocks().isNormalF8Lock()) {
      return;
    }
    if (result === 0 || result === 1) {
      this.superOnShowLockUpdateResultPop(result);
    } else {
      this.showOnManagementScreens({
        content: '当前门锁已是最新版本',
        confirmBtnTxt: inChinese.confirm,
      });
    }
  }
}
