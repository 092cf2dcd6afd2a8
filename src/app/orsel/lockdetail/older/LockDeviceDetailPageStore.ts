import type { DeviceUser } from '@orsel/cloud/api/answers/d1';
import type { LockHomeDetail } from '@orsel/cloud/api/answers/locks';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import type { NewWarnings } from '@orsel/generallock/records/requests';
import { CardController } from '@orsel/home/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/home/devices/CardDeviceInfoModel';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import type { ListedUser } from '@orsel/lockfamilies/localmanager/users';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { observable, observableRef, runInAction } from 'mobx';
import type { LockState } from '../LockState';
import type { LastRecord } from '../store/LockStoreWithRecords';
import { noteBleUnlock } from '../store/noteBleUnlock';
import { openRecords } from '../store/openRecords';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

/** How many records the screen has room for. */
export const SHOWN = 2;

/** One lock as it was when its card was fetched, with its last records. */
export class LockDeviceDetailPageStore extends BasePageStore {
  readonly name = 'LockDeviceDetailPageStore';
  readonly deviceStatus: LockState;
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] = [];
  /** Nothing until the cloud has answered. */
  @observableRef accessor unLockLastInfo: readonly LastRecord[] | undefined;
  /** There is an alarm that the user has not seen. */
  @observable accessor showWarningRecordMask = false;
  @observable accessor isRefreshing = false;
  /** When the cloud last heard of the lock, in milliseconds. */
  @observable accessor lastUpdate: number | undefined;
  /** For a moment after the cloud has told it. */
  @observable accessor showLockActiveTime = false;

  protected override results = {
    [DomainType.USERS_GET_USER_LIST]: (users: readonly ListedUser[]) => this.onUsers(users),
    [DomainType.SMART_LOCK_LOCAL_GET_LOCK_USER_LIST]: (answer: {
      data?: readonly DeviceUser[] | null;
    }) => this.onUsers(answer.data ?? []),
    [DomainType.GET_UNLOCK_RECORD]: (records: readonly LastRecord[]) => this.onRecords(records),
    [DomainType.SMART_LOCK_LOCAL_GET_UNLOCK_RECORD]: (records: readonly LastRecord[]) =>
      this.onRecords(records),
    [DomainType.GENERAL_LOCK_LOCAL_GET_OPERATE_RECORD]: (records: readonly LastRecord[]) =>
      this.onRecords(records),
    [DomainType.SMART_LOCK_LOCAL_HAS_NEW_WARNING_RECORD]: (alarms: { showMask: boolean }) => {
      this.showWarningRecordMask = alarms.showMask;
    },
    [DomainType.GENERAL_LOCK_LOCAL_HAS_NEW_WARNING_RECORD]: (alarms: NewWarnings) =>
      this.onAlarms(alarms),
    [DomainType.CARD_GET_LOCK_DETAIL]: (detail?: LockHomeDetail) => this.onDetail(detail),
  };

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, door: lockInfo.door };
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, () => this.onRefreshHandle());
    this.ask(true);
  }

  /** `withDetail`: also when the cloud last heard of the lock. */
  onRefreshHandle(withDetail = true): void {
    if (!this.isRefreshing) {
      runInAction(() => {
        this.isRefreshing = true;
      });
      this.ask(withDetail);
    }
  }

  override reLoad(): void {
    this.onRefreshHandle(false);
  }

  override onError(failure: BaseException): void {
    super.onError(failure);
    runInAction(() => {
      this.isRefreshing = false;
    });
  }

  private ask(withDetail: boolean) {
    const { lockInfo } = this;
    const { lockSn, useKeyType } = lockInfo;
    if (lockInfo.architectureType === D1) {
      SmartLockLocalController.getInstance().getUnlockRecord(this, lockSn, 0, SHOWN);
      SmartLockLocalController.getInstance().getLockUserList(this, lockSn);
      return;
    }
    if (lockInfo.architectureType === General) {
      GeneralLocalManagerController.getInstance().getOperateRecord(this, lockInfo, 1, SHOWN);
    } else {
      const tolvinLocks = LocalManagerController.getInstance();
      tolvinLocks.getUnlockRecord(this, lockInfo, 1, SHOWN, useKeyType);
    }
    LocalManagerController.getInstance().getUserList(this, lockInfo, useKeyType);
    if (withDetail) {
      CardController.getInstance().getCardLockDetail(this, lockInfo);
    }
  }

  private onUsers(users: readonly (ListedUser | DeviceUser)[]) {
    this.isRefreshing = false;
    this.userListArray = users;
  }

  private onRecords(records: readonly LastRecord[]) {
    this.isRefreshing = false;
    this.unLockLastInfo = records;
    const { lockInfo } = this;
    if (lockInfo.architectureType === General) {
      const generalLocks = GeneralLocalManagerController.getInstance();
      generalLocks.hasNewWarningRecord(this, lockInfo, 1, SHOWN);
    } else if (lockInfo.architectureType === D1) {
      const d1Locks = SmartLockLocalController.getInstance();
      d1Locks.hasNewWarningRecord(this, lockInfo.lockSn, 0, 1, records[0]);
    }
  }

  /** Alarms that the user has not seen stand among the records. */
  private onAlarms({ showMask, warningRecord = [] }: NewWarnings) {
    this.showWarningRecordMask = showMask;
    if (showMask) {
      const records = (this.unLockLastInfo ?? []) as readonly DeviceDynamicRecord[];
      this.unLockLastInfo = [...records, ...warningRecord]
        .sort((a, b) => b.time - a.time)
        .slice(0, SHOWN);
    }
  }

  private onDetail(detail: LockHomeDetail | undefined) {
    this.lastUpdate = detail?.activeTime;
    if (!this.showLockActiveTime) {
      this.showLockActiveTime = true;
      this.after(4000, () => {
        this.showLockActiveTime = false;
      });
    }
  }

  /** `code`: that of a tile, from the lock's UI profile. */
  openFeature(code = ''): void {
    this.pageView.featuresOnPress(this.lockInfo, code);
  }

  openRecords(): void {
    openRecords(this.pageView, {
      lockInfo: this.lockInfo,
      hasDeviceDynamic: this.lockInfo.architectureType === General,
      hasUnreadWarning: this.showWarningRecordMask,
      reloadData: () => this.reLoad(),
    });
  }

  override onBleUnlockResult(code: number): void {
    super.onBleUnlockResult(code);
    noteBleUnlock(this.lockInfo);
  }
}
