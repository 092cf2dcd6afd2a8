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

/** Milliseconds from an answer of the cloud to the next question. */
export const LOCK_POLL_INTERVAL_MS = 3000;
/** The same for what hardly ever changes, and could not be told. */
export const LOCK_RETRY_INTERVAL_MS = 10_000;

/** Of a `Poll`: "refresh" for a user who has asked for it, and is told when it can't be had. */
export type PollMethod = 'start' | 'refresh';

/** The state of a lock, asked for again and again while the user can see it. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  /** What hasn't changed redraws nothing. */
  @observableStruct accessor deviceStatus: LockState;
  /** How the lock's camera is mounted and the like. */
  @observableStruct accessor configInfo: unknown;
  /** When the cloud last heard of the lock, as it said when the screen was opened, or the time before. */
  @observable accessor activeTime: number | undefined;
  /** For a moment, each time the screen comes to the front. */
  @observable private accessor isActiveTimeFresh = false;

  readonly isD1: boolean;
  /** The lock isn't the user's any more: there is nothing more to ask. */
  protected hasLostAccess = false;
  private isFirstStatusSinceReturn = true;
  private hadShowPowerSavePop = false;
  /** The last answer, as long as its switches hold. */
  private stableStatus: LockStatus | undefined;
  private readonly statusPoll = new Poll(this, {
    fetch: (signal) => generalLocks().getLockStatus(this.lockInfo, this.stableStatus, signal),
    onSuccess: (statusPoll) => this.onStatus(statusPoll),
    onFailure: (failure) => this.leaveIfLost(failure),
    intervalMs: LOCK_POLL_INTERVAL_MS,
  });
  /** Only the list of devices tells the state of a D1 lock. */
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
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isPlaceholder: !this.isD1 };
    this.activeTime = lastKnown(lockInfo).lastUpdate;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.loadConfigInfo();
  }

  /** The lock's pictures may be there before its state. */
  private async loadConfigInfo() {
    const known = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    runInAction(() => {
      this.configInfo ??= known;
    });
  }

  override onReturn(): void {
    this.isFirstStatusSinceReturn = true;
  }

  /** For whoever has reason to think that it has changed. */
  getLockStatus(way: PollMethod = 'start'): void {
    this.stableStatus = undefined;
    this.statePoll[way]();
  }

  protected get statePoll() {
    return this.isD1 ? this.deviceListPoll : this.statusPoll;
  }

  /** When the lock was last heard is worth reading on coming here, and for as long as nothing newer can be had. */
  get showLockActiveTime(): boolean {
    return this.isActiveTimeFresh || this.statePoll.errorMessage !== undefined;
  }

  /** The lock tells that something has happened there. */
  protected abstract onLockStateChange(): void;

  protected stopPolling(): void {
    this.statePoll.stop();
  }

  private onStatus(status: LockStatus) {
    const before = this.deviceStatus;
    // What the lock doesn't tell now counts as the list of devices told it.
    this.deviceStatus = { ...this.lockInfo.extData, online: this.lockInfo.online, ...status };
    lastKnown(this.lockInfo).lastUpdate = this.lastUpdate;
    const isNews = this.deviceStatus !== before;
    this.stableStatus = isNews || isSwitching(status) ? undefined : status;
    if (status.configInfo) {
      this.configInfo = parseJsonObject(status.configInfo);
    }
    if (this.isFirstStatusSinceReturn) {
      this.isFirstStatusSinceReturn = false;
      this.isActiveTimeFresh = true;
      this.runAfter(3000, () => {
        this.isActiveTimeFresh = false;
      });
    }
    this.getPowerSave(this.deviceStatus);
    if (isNews && !before.isPlaceholder) {
      this.onLockStateChange();
    }
  }

  get lastUpdate(): number | undefined {
    return Math.max(this.deviceStatus.activeTime ?? 0, this.activeTime ?? 0) || undefined;
  }

  /** Whatever the cloud was asked for, it refuses whoever has lost the lock. */
  protected leaveIfLost(failure: BaseException): void {
    if (!hasLostAccess(failure) || this.hasLostAccess) {
      return;
    }
    this.hasLostAccess = true;
    this.stopPolling();
    // They still see it among their devices.
    AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
    showPopupAndGoBack(this.pageView, {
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
    const settings = currentUserSettings();
    const silenced = await settings.getNoShowPowerSavePopDeviceList();
    if (!silenced.includes(deviceId) && !this.hadShowPowerSavePop && !this.isUnmounted) {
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
