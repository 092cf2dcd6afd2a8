import { locks } from '@orsel/foundation/constants/locks';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { whenLockPushArrives } from '@orsel/framework/lock/whenLockPushArrives';
import { Poll } from '@orsel/framework/Poll';
import { whenVisibleAgain } from '@orsel/framework/whenVisibleAgain';
import { cloudOf, type LastRecords, type LockRecord } from '@orsel/generallock/lockCloud';
import { actionBound, observable, observableStruct } from 'mobx';
import {
  LOCK_POLL_INTERVAL_MS,
  LOCK_RETRY_INTERVAL_MS,
  LockStoreWithStatus,
  type PollMethod,
} from './LockStoreWithStatus';

/** What happened last at the lock. */
export abstract class LockStoreWithRecords extends LockStoreWithStatus {
  /** Nothing until the cloud has answered. */
  @observableStruct accessor unLockLastInfo: readonly LockRecord[] | undefined;
  /** They could not be had when they were last asked for. */
  @observable accessor haveRecordsFailed = false;
  /** There is an alarm that the user has not seen. */
  @observable accessor showWarningRecordMask = false;
  /** Pulled down, until the next records are there. */
  @observable accessor isRefreshing = false;

  /** The lock's cloud keeps one list of all that happens, not only of how the door was opened. */
  readonly hasDeviceDynamic =
    this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General &&
    this.lockInfo.supportDeviceDynamic;

  private readonly records = new Poll(this, {
    fetch: (signal) => cloudOf(this.lockInfo).lastRecords(signal),
    onSuccess: (last) => this.showRecords(last),
    onFailure: (failure) => {
      this.isRefreshing = false;
      this.haveRecordsFailed = true;
      this.leaveIfLost(failure);
    },
    intervalMs: LOCK_POLL_INTERVAL_MS,
    // A lock that tells its state also tells by it when there may be more.
    shouldStopOnSuccess: !this.isD1,
  });
  private callOffNames = () => {};

  override componentWillMount(): void {
    super.componentWillMount();
    this.refetch();
    const look = () => this.hasLostAccess || this.refetch();
    whenLockPushArrives(this, this.lockInfo, look);
    whenVisibleAgain(this, look);
  }

  @actionBound onRefreshHandle(): void {
    this.isRefreshing = true;
    this.refetch('refresh');
  }

  /** At all that the screen says of the lock. */
  protected refetch(way: PollMethod = 'start'): void {
    this.getLockStatus(way);
    this.records[way]();
  }

  getLastRecord(): void {
    this.records.start();
  }

  /** One question that fails while others are answered is no reason for a banner, which moves the whole screen. */
  get isCloudUnreachable(): boolean {
    return this.haveRecordsFailed && this.statePoll.errorMessage !== undefined;
  }

  protected override onLockStateChange(): void {
    this.getLastRecord();
  }

  protected override stopPolling(): void {
    super.stopPolling();
    this.records.stop();
  }

  private showRecords({ records, hasUnseenAlarms, hasMissingNames }: LastRecords) {
    this.isRefreshing = false;
    this.haveRecordsFailed = false;
    this.showWarningRecordMask = hasUnseenAlarms;
    const before = this.unLockLastInfo;
    this.unLockLastInfo = records.filter(
      ({ md5Value }, place) => records.findIndex((one) => one.md5Value === md5Value) === place,
    );
    lastKnown(this.lockInfo).records = this.unLockLastInfo;
    this.callOffNames();
    if (hasMissingNames) {
      this.callOffNames = this.runAfter(LOCK_RETRY_INTERVAL_MS, () => this.getLastRecord());
    }
    if (this.isD1 && before && this.unLockLastInfo !== before) {
      this.getLockStatus();
    }
  }
}
