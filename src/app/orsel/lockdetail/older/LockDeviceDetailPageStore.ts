import type { Maybe } from '@orsel/cloud/api/call';
import type { DeviceUser } from '@orsel/cloud/api/responses/d1';
import type { LockHomeDetail } from '@orsel/cloud/api/responses/locks';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { goBackWhenDeviceRemoved } from '@orsel/framework/devices/goBackWhenDeviceRemoved';
import { LockFeatures } from '@orsel/framework/lock/features/LockFeatures';
import { cloudOf, type LockRecord, type NewAlarms } from '@orsel/generallock/lockCloud';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import type { ListedUser } from '@orsel/lockfamilies/tolvin/users';
import { actionBound, observable, observableRef } from 'mobx';
import type { LockState } from '../LockState';
import { openRecords } from '../store/openRecords';
import { reportBleUnlock } from '../store/reportBleUnlock';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

export const VISIBLE_RECORD_COUNT = 2;

export class LockDeviceDetailPageStore extends BasePageStore {
  readonly name = 'LockDeviceDetailPageStore';
  readonly features = new LockFeatures(this);
  readonly deviceStatus: LockState;
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** The lock's latest records. */
  @observableRef accessor unLockLastInfo: readonly LockRecord[] | undefined;
  @observable accessor haveRecordsFailed = false;
  /** True if there are unread alarms. */
  @observable accessor showWarningRecordMask = false;
  @observable accessor isRefreshing = false;
  /** When the lock last contacted the cloud, in milliseconds. */
  @observable accessor lastUpdate: number | undefined;
  /** True while a banner shows `lastUpdate`. */
  @observable accessor showLockActiveTime = false;

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, door: lockInfo.door };
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, () => this.onRefreshHandle());
    this.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, () =>
      reportBleUnlock(this.lockInfo),
    );
    goBackWhenDeviceRemoved(this, this.lockInfo);
    this.load(true);
  }

  /** `withDetail`: also reloads `lastUpdate`. */
  @actionBound onRefreshHandle(withDetail = true): void {
    if (!this.isRefreshing) {
      this.isRefreshing = true;
      this.load(withDetail);
    }
  }

  override onReturn(): void {
    this.onRefreshHandle(false);
  }

  private load(withDetail: boolean) {
    const { lockInfo } = this;
    const cloud = cloudOf(lockInfo);
    this.request(cloud.records(1, VISIBLE_RECORD_COUNT), {
      onSuccess: (records) => this.onRecords(records),
      onFailure: () => {
        this.isRefreshing = false;
        this.haveRecordsFailed = true;
      },
    });
    this.request(cloud.users(), {
      onSuccess: (users) => {
        this.userListArray = users;
      },
    });
    if (withDetail && lockInfo.architectureType !== D1) {
      this.request(cards().getCardLockDetail(lockInfo), {
        onSuccess: (detail) => this.onDetail(detail),
      });
    }
  }

  private onRecords(records: readonly LockRecord[]) {
    this.isRefreshing = false;
    this.haveRecordsFailed = false;
    this.unLockLastInfo = records;
    this.request(cloudOf(this.lockInfo).newAlarms(records[0]), {
      onSuccess: (newAlarms) => this.onAlarms(newAlarms),
    });
  }

  /** Inserts unread alarms into the records. */
  private onAlarms({ hasUnseenAlarms, alarms }: NewAlarms) {
    this.showWarningRecordMask = hasUnseenAlarms;
    if (hasUnseenAlarms && alarms) {
      // Only General locks return `alarms`, and all records of General locks have this type.
      const records = (this.unLockLastInfo ?? []) as readonly DeviceDynamicRecord[];
      this.unLockLastInfo = [...records, ...alarms]
        .sort((a, b) => b.time - a.time)
        .slice(0, VISIBLE_RECORD_COUNT);
    }
  }

  private onDetail(detail: Maybe<LockHomeDetail>) {
    this.lastUpdate = detail?.activeTime;
    if (!this.showLockActiveTime) {
      this.showLockActiveTime = true;
      this.runAfter(4000, () => {
        this.showLockActiveTime = false;
      });
    }
  }

  openFeature(code = '') {
    return this.features.open(this.lockInfo, code);
  }

  openRecords(): void {
    openRecords(this.pageView, {
      lockInfo: this.lockInfo,
      hasDeviceDynamic: this.lockInfo.architectureType === General,
      hasUnreadWarning: this.showWarningRecordMask,
    });
  }
}
