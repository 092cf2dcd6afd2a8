import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { ownSettings } from '@orsel/foundation/storage/currentUserSettings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { jsonRecord } from '@orsel/foundation/utils/parseJsonObject';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { isLost } from '@orsel/framework/lock/lostAccess';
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
export const GAP = 3000;
/** The same for what hardly ever changes, and could not be told. */
export const SELDOM = 10_000;

/** Of a `Poll`: "refresh" for a user who has asked for it, and is told when it can't be had. */
export type WayToAsk = 'start' | 'refresh';

/** The state of a lock, asked for again and again while the user can see it. */
export abstract class LockStoreWithStatus extends BasePageStore<LockDetailView> {
  /** What hasn't changed redraws nothing. */
  @observableStruct accessor deviceStatus: LockState;
  /** How the lock's camera is mounted and the like. */
  @observableStruct accessor configInfo: unknown;
  /** When the cloud last heard of the lock, as it said when the screen was opened, or the time before. */
  @observable accessor activeTime: number | undefined;
  /** For a moment, each time the screen comes to the front. */
  @observable private accessor isTimeNews = false;

  readonly isD1: boolean;
  /** The lock isn't the user's any more: there is nothing more to ask. */
  protected isLost = false;
  private isStatusNews = true;
  private hadShowPowerSavePop = false;
  /** The last answer, as long as its switches hold. */
  private settled: LockStatus | undefined;
  private readonly status = new Poll(this, {
    ask: (signal) => generalLocks().getLockStatus(this.lockInfo, this.settled, signal),
    take: (status) => this.onStatus(status),
    onFailure: (failure) => this.leaveIfLost(failure),
    gap: GAP,
  });
  /** Only the list of devices tells the state of a D1 lock. */
  private readonly listed = new Poll(this, {
    ask: () => cards().getHomeCardDeviceList(),
    take: ({ devices }) => {
      const card = devices.find(({ sn }) => sn === this.lockInfo.sn);
      if (card) {
        this.deviceStatus = { ...card.extData, online: card.online };
      }
    },
    gap: SELDOM,
    untilAnswered: true,
  });

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.isD1 = lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.D1;
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, isAwaited: !this.isD1 };
    this.activeTime = lastKnown(lockInfo).lastUpdate;
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.recallConfigInfo();
  }

  /** The lock's pictures may be there before its state. */
  private async recallConfigInfo() {
    const known = await globalSettingDao.getDeviceConfigInfo(this.lockInfo.deviceId);
    runInAction(() => {
      this.configInfo ??= known;
    });
  }

  override onReturn(): void {
    this.isStatusNews = true;
  }

  /** For whoever has reason to think that it has changed. */
  getLockStatus(way: WayToAsk = 'start'): void {
    this.settled = undefined;
    this.state[way]();
  }

  protected get state() {
    return this.isD1 ? this.listed : this.status;
  }

  /** When the lock was last heard is worth reading on coming here, and for as long as nothing newer can be had. */
  get showLockActiveTime(): boolean {
    return this.isTimeNews || this.state.reason !== undefined;
  }

  /** The lock tells that something has happened there. */
  protected abstract onLockNews(): void;

  protected stopAsking(): void {
    this.state.stop();
  }

  private onStatus(status: LockStatus) {
    const before = this.deviceStatus;
    // What the lock doesn't tell now counts as the list of devices told it.
    this.deviceStatus = { ...this.lockInfo.extData, online: this.lockInfo.online, ...status };
    lastKnown(this.lockInfo).lastUpdate = this.lastUpdate;
    const isNews = this.deviceStatus !== before;
    this.settled = isNews || isSwitching(status) ? undefined : status;
    if (status.configInfo) {
      this.configInfo = jsonRecord(status.configInfo);
    }
    if (this.isStatusNews) {
      this.isStatusNews = false;
      this.isTimeNews = true;
      this.after(3000, () => {
        this.isTimeNews = false;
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

  /** Whatever the cloud was asked for, it refuses whoever has lost the lock. */
  protected leaveIfLost(failure: BaseException): void {
    if (!isLost(failure) || this.isLost) {
      return;
    }
    this.isLost = true;
    this.stopAsking();
    // They still see it among their devices.
    AppEventBus.emit(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE);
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
