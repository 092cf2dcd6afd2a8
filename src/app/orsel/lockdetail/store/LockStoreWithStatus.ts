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

export const LOCK_POLL_INTERVAL_MS = 3000;
export const LOCK_RETRY_INTERVAL_MS = 10_000;

/** Only `refresh` shows a toast if the request fails. */
export type PollMethod = 'start' | 'refresh';

/** Polls the lock's status while the user sees the screen. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  @observableStruct accessor deviceStatus: LockState;
  /** The lock's configuration, e.g. the rotation of its camera. */
  @observableStruct accessor configInfo: unknown;
  /** When the lock last contacted the cloud. */
  @observable accessor activeTime: number | undefined;
  @observable private accessor hasJustLoaded = false;

  readonly isD1: boolean;
  protected isAccessLost = false;
  private isFirstStatusSinceReturn = true;
  private hadShowPowerSavePop = false;
  /** The next request reuses the switch states of this status. Undefined while a switch may change. */
  private stableStatus: LockStatus | undefined;
  private readonly statusPoll = new Poll(this, {
    fetch: (signal) => generalLocks().getLockStatus(this.lockInfo, this.stableStatus, signal),
    onSuccess: (status) => this.onStatus(status),
    onFailure: (failure) => this.leaveIfAccessLost(failure),
    intervalMs: LOCK_POLL_INTERVAL_MS,
  });
  /** The state of a D1 lock is only in the device list. It can change without a new record. */
  private readonly deviceListPoll = new Poll(this, {
    fetch: () => cards().getDeviceState(this.lockInfo),
    onSuccess: (state) => {
      if (state) {
        this.deviceStatus = { ...state, online: Number(state.online) };
      }
    },
    intervalMs: 10_000,
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.isD1 = lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isPlaceholder: !this.isD1 };
    this.activeTime = lastKnown(lockInfo).lastUpdate;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.loadConfigInfo();
  }

  /** Uses the stored configuration until the first status arrives. */
  private async loadConfigInfo() {
    const cached = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    runInAction(() => {
      this.configInfo ??= cached;
    });
  }

  override onReturn(): void {
    this.isFirstStatusSinceReturn = true;
  }

  /** Reloads the status, including the states of the switches. */
  getLockStatus(method: PollMethod = 'start'): void {
    this.stableStatus = undefined;
    this.statePoll[method]();
  }

  protected get statePoll() {
    return this.isD1 ? this.deviceListPoll : this.statusPoll;
  }

  /** True while a banner shows `lastUpdate`. */
  get showLockActiveTime(): boolean {
    return this.hasJustLoaded || this.statePoll.errorMessage !== undefined;
  }

  protected abstract onLockStateChange(): void;

  protected stopPolling(): void {
    this.statePoll.stop();
  }

  private onStatus(status: LockStatus) {
    const previousStatus = this.deviceStatus;
    this.deviceStatus = { ...this.lockInfo.extData, online: this.lockInfo.online, ...status };
    lastKnown(this.lockInfo).lastUpdate = this.lastUpdate;
    // `observableStruct` keeps the old object if the new one is equal.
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

  /** When the lock last contacted the cloud: `activeTime` or the time in the status, whichever is later. */
  get lastUpdate(): number | undefined {
    return Math.max(this.deviceStatus.activeTime ?? 0, this.activeTime ?? 0) || undefined;
  }

  protected leaveIfAccessLost(failure: BaseException): void {
    if (!hasLostAccess(failure) || this.isAccessLost) {
      return;
    }
    this.isAccessLost = true;
    this.stopPolling();
    AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    showPopupAndGoBack(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('lockDetailPage.deviceUnbindTitle'),
    });
  }

  /** Explains the power-saving mode, but only once while the screen is open. */
  private async getPowerSave({ m_powerSave, batteryValue = 100, onlineV2 }: LockState) {
    const { supportPowerSave, deviceId } = this.lockInfo;
    // This checks `onlineV2`, because `online` is never `ASLEEP` for locks without keep-alive.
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

const isSwitching = ({ m_lock, m_arm, m_child, m_care, m_mainLock, s_alwaysOpen }: LockStatus) =>
  [m_lock, m_arm, m_child, m_care, m_mainLock, s_alwaysOpen].some(
    (state) => state === OPENING || state === CLOSING,
  );
