import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { ownSettings } from '@orsel/foundation/storage/ownSettings';
import { jsonRecord } from '@orsel/foundation/utils/jsonRecord';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/tellAndLeave';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { Poll } from '@orsel/framework/Poll';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import type { LockStatus } from '@orsel/generallock/lockStatus';
import { strings } from '@orsel/i18n/strings';
import { observable, observableStruct } from 'mobx';
import { type LockState, Online } from '../LockState';
import type { LockDetailView } from './LockDetailView';

const { OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;
const LOW_BATTERY = 10;
const ON = 1;

/** Milliseconds from an answer of the cloud to the next question. */
export const GAP = 3000;

/** The state of a lock, asked for again and again while the user can see it. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  /** What hasn't changed redraws nothing. */
  @observableStruct accessor deviceStatus: LockState;
  /** How the lock's camera is mounted and the like. */
  @observableStruct accessor configInfo: Readonly<Record<string, unknown>> | undefined;
  /** When the cloud last heard of the lock, as it said when the screen was opened, or the time before. */
  @observable accessor activeTime: number | undefined;
  /** For a moment, each time the screen comes to the front. */
  @observable accessor showLockActiveTime = false;

  /** Nobody tells the state of a D1 lock. */
  readonly isD1: boolean;
  private isStatusNews = true;
  private hadShowPowerSavePop = false;
  /** The last answer, as long as its switches hold. */
  private settled: LockStatus | undefined;
  private readonly status = new Poll(this, {
    ask: (signal) => generalLocks().getLockStatus(this.lockInfo, this.settled, signal),
    take: (status) => this.onStatus(status),
    onFailure: (failure) => this.onStatusFailure(failure),
    gap: GAP,
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.isD1 = lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isAwaited: !this.isD1 };
    this.activeTime = lastKnown(lockInfo).lastUpdate;
  }

  override onReturn(): void {
    this.isStatusNews = true;
  }

  /** For whoever has reason to think that it has changed. */
  getLockStatus(): void {
    if (!this.isD1) {
      this.settled = undefined;
      this.status.start();
    }
  }

  /** The lock tells that something has happened there. */
  protected abstract onLockNews(): void;

  /** The lock isn't the user's any more: there is nothing more to ask. */
  protected stopAsking(): void {
    this.status.stop();
  }

  private onStatus(status: LockStatus) {
    const before = this.deviceStatus;
    // What the lock doesn't tell now counts as the list of devices told it.
    this.deviceStatus = { ...this.lockInfo.extData, ...status };
    lastKnown(this.lockInfo).lastUpdate = this.lastUpdate;
    const isNews = this.deviceStatus !== before;
    this.settled = isNews || isSwitching(status) ? undefined : status;
    if (status.configInfo) {
      this.configInfo = jsonRecord(status.configInfo);
    }
    if (this.isStatusNews) {
      this.isStatusNews = false;
      this.showLockActiveTime = true;
      this.after(3000, () => {
        this.showLockActiveTime = false;
      });
    }
    this.getPowerSave(this.deviceStatus);
    if (isNews && !before.isAwaited) {
      this.onLockNews();
    }
  }

  get lastUpdate(): number | undefined {
    return Math.max(this.deviceStatus.activeTime ?? 0, this.activeTime ?? 0) || undefined;
  }

  private onStatusFailure({ code }: BaseException): void {
    if (Number(code) !== errorCodes.ERROR_HTTP_USER_NOT_AUTH) {
      return;
    }
    this.stopAsking();
    tellAndLeave(this.pageView, {
      headerTitle: strings('common.tipTxt'),
      content: strings('lockDetailPage.deviceUnbindTitle'),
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
    const settings = ownSettings();
    const silenced = await settings.getNoShowPowerSavePopDeviceList();
    if (!silenced.includes(deviceId) && !this.hadShowPowerSavePop && !this.hasEnded) {
      this.hadShowPowerSavePop = true;
      this.pageView.renderPowerSavePop();
    }
  }
}

/** A switch is on its way, and the lock may end it at any moment. */
const isSwitching = ({ m_lock, m_arm, m_child, m_care, m_mainLock }: LockStatus) =>
  [m_lock, m_arm, m_child, m_care, m_mainLock].some(
    (state) => state === OPENING || state === CLOSING,
  );
