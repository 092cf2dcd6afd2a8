import type { D1UnlockRecord } from '@orsel/cloud/api/answers/d1';
import type { UnlockRecord } from '@orsel/cloud/api/answers/locks';
import { locks } from '@orsel/foundation/constants/locks';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import type { DeviceDynamicRecord } from '@orsel/generallock/records/DeviceDynamicRecord';
import type { LastRecords } from '@orsel/generallock/records/requests';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { SmartLockLocalController } from '@orsel/lockfamilies/SmartLockLocalController';
import { observable, observableStruct } from 'mobx';
import { LockStoreWithStatus } from './LockStoreWithStatus';
import { RepeatedQuestion } from './RepeatedQuestion';

/** How many the screen has room for. */
export const SHOWN = 3;

interface Identified {
  /** By it the rows are told apart. */
  readonly md5Value: string;
}

export type TolvinRecord = UnlockRecord & Identified;
export type D1Record = D1UnlockRecord & Identified;
export type LastRecord = TolvinRecord | D1Record | DeviceDynamicRecord;

/** What happened last at the lock. Each family of locks has records of its own. */
export abstract class LockStoreWithRecords extends LockStoreWithStatus {
  /** Nothing until the cloud has answered. */
  @observableStruct accessor unLockLastInfo: readonly LastRecord[] | undefined;
  /** There is an alarm that the user has not seen. */
  @observable accessor showWarningRecordMask = false;

  /** The lock's cloud keeps one list of all that happens, not only of how the door was opened. */
  readonly hasDeviceDynamic =
    this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General &&
    this.lockInfo.supportDeviceDynamic;

  private readonly unlocks = new RepeatedQuestion<readonly LastRecord[]>(this, (records) =>
    this.showRecords(records),
  );
  private readonly events = new RepeatedQuestion<LastRecords>(this, ({ allRecord, showMark }) => {
    this.showWarningRecordMask = showMark;
    this.showRecords(allRecord);
  });
  private readonly alarms = new RepeatedQuestion<{ readonly showMask: boolean }>(
    this,
    ({ showMask }) => {
      this.showWarningRecordMask = showMask;
    },
  );

  override getLastRecord(): void {
    const { lockInfo } = this;
    if (this.hasDeviceDynamic) {
      GeneralLocalManagerController.getInstance().getLastRecord(this.events.next(), lockInfo);
    } else if (this.isD1) {
      SmartLockLocalController.getInstance().getUnlockRecord(
        this.unlocks.next(),
        lockInfo.lockSn,
        0,
        SHOWN,
      );
    } else {
      LocalManagerController.getInstance().getUnlockRecord(
        this.unlocks.next(),
        lockInfo,
        1,
        SHOWN,
        lockInfo.useKeyType,
      );
    }
  }

  private showRecords(records: readonly LastRecord[]) {
    this.isRefreshing = false;
    this.unLockLastInfo = records.filter(
      ({ md5Value }, place) => records.findIndex((one) => one.md5Value === md5Value) === place,
    );
    if (this.isD1) {
      this.getWaring(records[0]);
    }
  }

  /** The records of a D1 lock say nothing of alarms. */
  private getWaring(newest: LastRecord | undefined) {
    SmartLockLocalController.getInstance().hasNewWarningRecord(
      this.alarms.next(),
      this.lockInfo.lockSn,
      0,
      1,
      newest,
    );
  }
}
