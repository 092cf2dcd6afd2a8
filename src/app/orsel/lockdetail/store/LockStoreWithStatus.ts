import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { hasLostAccess } from '@orsel/framework/lock/lostAccess';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { LockStatus } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { observable, observableStruct, runInAction } from 'mobx';
import { type LockState, Online } from '../LockState';
import type { LockDetailView } from './LockDetailView';

const { OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;
const LOW_BATTERY = 10;
const ON = 1;

/** Time between a response and the next request. */
export const LOCK_POLL_INTERVAL_MS = 3000;
/** Retry interval for data that rarely changes. */
export const LOCK_RETRY_INTERVAL_MS = 10_000;

/** The method of `Poll` to call. Only `refresh` shows errors to the user. */
export type PollMethod = 'start' | 'refresh';

/** Polls the lock's status while the user sees the screen. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  /** If a new status equals the old one, the old object stays and the screen doesn't re-render. */
  @observableStruct accessor deviceStatus: LockState;
  /** The lock's configuration, e.g. the rotation of its camera. */
  @observableStruct accessor configInfo: unknown;
  /**
   * When the lock last contacted the cloud. `LockDetailPageStore` loads it. Until then, this is the value
   * from the user's last visit.
   */
  @observable accessor activeTime: number | undefined;
  /** True for three seconds after the first status has arrived since the screen appeared. */
  @observable private accessor hasJustLoaded = false;

  readonly isD1: boolean;
  /** True if the lock no longer belongs to the user's account. Polling has stopped then. */
  protected isAccessLost = false;
  private isFirstStatusSinceReturn = true;
  private hadShowPowerSavePop = false;
  /**
   * The last status, if it hasn't changed and no switch is being turned on or off. The next request then
   * copies the states of the switches from it instead of loading them.
   */
  private stableStatus: LockStatus | undefined;
  private readonly statusPoll = new Poll(this, {
    fetch: (signal) => generalLocks().getLockStatus(this.lockInfo, this.stableStatus, signal),
    onSuccess: (status) => this.onStatus(status),
    onFailure: (failure) => this.leaveIfAccessLost(failure),
    intervalMs: LOCK_POLL_INTERVAL_MS,
  });
  /** The state of a D1 lock is only in the device list. */
  private readonly deviceListPoll = new Poll(this, {
    fetch: () => cards().getHomeCardDeviceList(),
    onSuccess: ({ devices }) => {
      const card = devices.find(({ sn }) => sn === this.lockInfo.sn);
      if (card) {
        this.deviceStatus = { ...card.extData, online: card.online };
      }
    },
    intervalMs: LOCK_RETRY_INTERVAL_MS,
    shouldStopOnSuccess: true,
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.isD1 = lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
    // This status comes from the device list. All locks except D1 have a newer one, which is loaded later.
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isPlaceholder: !this.isD1 };
    this.activeTime = lastKnown(lockInfo).lastUpdate;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.loadConfigInfo();
  }

  /** The lock's pictures need the configuration. The stored copy is available before the first status. */
  private async loadConfigInfo() {
    const cached = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    runInAction(() => {
      this.configInfo ??= cached;
    });
  }

  override onReturn(): void {
    this.isFirstStatusSinceReturn = true;
  }

  /** Call when the status may have changed. */
  getLockStatus(method: PollMethod = 'start'): void {
    this.stableStatus = undefined;
    this.statePoll[method]();
  }

  protected get statePoll() {
    return this.isD1 ? this.deviceListPoll : this.statusPoll;
  }

  /** True for a moment after the first status has arrived, and as long as polling fails. */
  get showLockActiveTime(): boolean {
    return this.hasJustLoaded || this.statePoll.errorMessage !== undefined;
  }

  /** Called when the status has changed. There is usually a new record then. */
  protected abstract onLockStateChange(): void;

  protected stopPolling(): void {
    this.statePoll.stop();
  }

  private onStatus(status: LockStatus) {
    const previousStatus = this.deviceStatus;
    // Values missing from the status fall back to those from the device list.
    this.deviceStatus = { ...this.lockInfo.extData, online: this.lockInfo.online, ...status };
    lastKnown(this.lockInfo).lastUpdate = this.lastUpdate;
    // An equal status doesn't replace the old object, see `deviceStatus`.
    const hasChanged = this.deviceStatus !== previousStatus;
    this.stableStatus = hasChanged || isSwitching(status) ? undefined : status;
    if (status.configInfo) {
      this.configInfo = parseJsonObject(status.configInfo);
    }
    if (this.isFirstStatusSinceReturn) {
      this.isFirstStatusSinceReturn = false;
      this.hasJustLoaded = true;
      this.runAfter(3000, () => {
        this.hasJustLoaded = false;
      });
    }
    this.getPowerSave(this.deviceStatus);
    if (hasChanged && !previousStatus.isPlaceholder) {
      this.onLockStateChange();
    }
  }

  /** The later of `activeTime` and the time in the status. */
  get lastUpdate(): number | undefined {
    return Math.max(this.deviceStatus.activeTime ?? 0, this.activeTime ?? 0) || undefined;
  }

  /** Closes the screen if the error means that the user has lost access to the lock. */
  protected leaveIfAccessLost(failure: BaseException): void {
    if (!hasLostAccess(failure) || this.isAccessLost) {
      return;
    }
    this.isAccessLost = true;
    this.stopPolling();
    // The home screen still lists the lock.
    AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('lockDetailPage.deviceUnbindTitle'),
    });
  }

  /** Explains the power-saving mode once per visit. */
  private async getPowerSave({ m_powerSave, batteryValue = 100, onlineV2 }: LockState) {
    const { supportPowerSave, deviceId } = this.lockInfo;
    // Unlike `onlineV2`, `online` doesn't report sleep for locks without keep-alive.
    const isSavingPower =
      m_powerSave === ON && batteryValue <= LOW_BATTERY && onlineV2 === Online.ASLEEP;
    if (!supportPowerSave || !isSavingPower || this.hadShowPowerSavePop) {
      return;
    }
    const settings = currentUserSettings();
    const devicesWithoutPopup = await settings.getNoShowPowerSavePopDeviceList();
    if (!devicesWithoutPopup.includes(deviceId) && !this.hadShowPowerSavePop && !this.isUnmounted) {
      this.hadShowPowerSavePop = true;
      this.pageView.renderPowerSavePop();
    }
  }
}

/** True while a switch is being turned on or off. The next request must then load its state again. */
const isSwitching = ({ m_lock, m_arm, m_child, m_care, m_mainLock }: LockStatus) =>
  [m_lock, m_arm, m_child, m_care, m_mainLock].some(
    (state) => state === OPENING || state === CLOSING,
  );
