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
import { recordBleUnlock } from '../store/recordBleUnlock';

const { D1, General } = locks.LOCK_ARCHITECTURE_TYPE;

/** How many records the screen has room for. */
export const VISIBLE_RECORDS = 2;

/** One lock as it was when its card was fetched, with its last records. */
export class LockDeviceDetailPageStore extends BasePageStore {
  readonly name = 'LockDeviceDetailPageStore';
  readonly features = new LockFeatures(this);
  readonly deviceStatus: LockState;
  @observableRef accessor userListArray: readonly (ListedUser | DeviceUser)[] | undefined;
  /** Nothing until the cloud has answered. */
  @observableRef accessor unLockLastInfo: readonly LockRecord[] | undefined;
  /** They could not be had when they were last asked for. */
  @observable accessor haveRecordsFailed = false;
  /** There is an alarm that the user has not seen. */
  @observable accessor showWarningRecordMask = false;
  @observable accessor isRefreshing = false;
  /** When the cloud last heard of the lock, in milliseconds. */
  @observable accessor lastUpdate: number | undefined;
  /** For a moment after the cloud has told it. */
  @observable accessor showLockActiveTime = false;

  constructor(readonly lockInfo: CardDeviceInfoModel) {
    super();
    this.deviceStatus = { ...lockInfo.extData, online: lockInfo.online, door: lockInfo.door };
  }

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, () => this.onRefreshHandle());
    this.addListener(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT, () =>
      recordBleUnlock(this.lockInfo),
    );
    goBackWhenDeviceRemoved(this, this.lockInfo);
    this.ask(true);
  }

  /** `withDetail`: also when the cloud last heard of the lock. */
  @actionBound onRefreshHandle(withDetail = true): void {
    if (!this.isRefreshing) {
      this.isRefreshing = true;
      this.ask(withDetail);
    }
  }

  override onReturn(): void {
    this.onRefreshHandle(false);
  }

  private ask(withDetail: boolean) {
    const { lockInfo } = this;
    const cloud = cloudOf(lockInfo);
    this.request(cloud.records(1, VISIBLE_RECORDS), {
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
      onSuccess: (news) => this.onAlarms(news),
    });
  }

  /** Alarms that the user has not seen stand among the records. */
  private onAlarms({ hasUnseenAlarms, alarms }: NewAlarms) {
    this.showWarningRecordMask = hasUnseenAlarms;
    if (hasUnseenAlarms && alarms) {
      const records = (this.unLockLastInfo ?? []) as readonly DeviceDynamicRecord[];
      this.unLockLastInfo = [...records, ...alarms]
        .sort((a, b) => b.time - a.time)
        .slice(0, VISIBLE_RECORDS);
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

  /** `code`: that of a tile, from the lock's UI profile. */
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
