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

/** Loads the lock's latest records. */
export abstract class LockStoreWithRecords extends LockStoreWithStatus {
  /** Undefined until the first response. If new records equal the old ones, the old array stays. */
  @observableStruct accessor unLockLastInfo: readonly LockRecord[] | undefined;
  /** True if the last request for records failed. */
  @observable accessor haveRecordsFailed = false;
  /** True if there are unread alarms. */
  @observable accessor showWarningRecordMask = false;
  /** True after pull-to-refresh, until the records have loaded. */
  @observable accessor isRefreshing = false;

  /** True if the cloud keeps all events of the lock, not only who has opened the door. */
  readonly hasDeviceDynamic =
    this.lockInfo.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General &&
    this.lockInfo.supportDeviceDynamic;

  private readonly records = new Poll(this, {
    fetch: (signal) => cloudOf(this.lockInfo).lastRecords(signal),
    onSuccess: (last) => this.showRecords(last),
    onFailure: (failure) => {
      this.isRefreshing = false;
      this.haveRecordsFailed = true;
      this.leaveIfAccessLost(failure);
    },
    intervalMs: LOCK_POLL_INTERVAL_MS,
    // Only the records of D1 locks are polled. The status of other locks changes with each event, and
    // `onLockStateChange` then reloads the records.
    shouldStopOnSuccess: !this.isD1,
  });
  private cancelNameRetry = () => {};

  override componentWillMount(): void {
    super.componentWillMount();
    this.refetch();
    const refresh = () => this.isAccessLost || this.refetch();
    whenLockPushArrives(this, this.lockInfo, refresh);
    whenVisibleAgain(this, refresh);
  }

  @actionBound onRefreshHandle(): void {
    this.isRefreshing = true;
    this.refetch('refresh');
  }

  /** Reloads all data on the screen. */
  protected refetch(method: PollMethod = 'start'): void {
    this.getLockStatus(method);
    this.records[method]();
  }

  getLastRecord(): void {
    this.records.start();
  }

  /**
   * True if neither the records nor the status can be loaded. If only one of them fails, there is no banner,
   * because it would move the whole screen.
   */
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
    const previousRecords = this.unLockLastInfo;
    // Equal records have the same `md5Value`, which must be unique because it is the key of the row.
    this.unLockLastInfo = records.filter(
      ({ md5Value }, index) => records.findIndex((one) => one.md5Value === md5Value) === index,
    );
    lastKnown(this.lockInfo).records = this.unLockLastInfo;
    this.cancelNameRetry();
    // The names of the lock's users couldn't be loaded. The next attempt may succeed.
    if (hasMissingNames) {
      this.cancelNameRetry = this.runAfter(LOCK_RETRY_INTERVAL_MS, () => this.getLastRecord());
    }
    // A new record of a D1 lock means that its state may have changed too. Without new records,
    // `unLockLastInfo` is still the old array.
    if (this.isD1 && previousRecords && this.unLockLastInfo !== previousRecords) {
      this.getLockStatus();
    }
  }
}
