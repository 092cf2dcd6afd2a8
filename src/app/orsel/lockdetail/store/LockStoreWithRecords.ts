import { locks } from '@orsel/foundation/constants/locks';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { whenLockPushArrives } from '@orsel/framework/lock/whenLockPushArrives';
import { Poll } from '@orsel/framework/Poll';
import { whenVisibleOrOnlineAgain } from '@orsel/framework/whenVisibleOrOnlineAgain';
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
  /** The lock's latest records. */
  @observableStruct accessor unLockLastInfo: readonly LockRecord[] | undefined;
  @observable accessor haveRecordsFailed = false;
  /** True if there are unread alarms. */
  @observable accessor showWarningRecordMask = false;
  /** True during pull-to-refresh. */
  @observable accessor isRefreshing = false;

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
    // Only D1 locks need polling. For other locks, `onLockStateChange` reloads the records.
    shouldStopOnSuccess: !this.isD1,
  });
  private cancelNameRetry = () => {};

  override componentWillMount(): void {
    super.componentWillMount();
    this.refetch();
    const refresh = () => this.isAccessLost || this.refetch();
    whenLockPushArrives(this, this.lockInfo, refresh);
    whenVisibleOrOnlineAgain(this, refresh);
  }

  @actionBound onRefreshHandle(): void {
    this.isRefreshing = true;
    this.refetch('refresh');
  }

  protected refetch(method: PollMethod = 'start'): void {
    this.getLockStatus(method);
    this.records[method]();
  }

  /** Reloads `unLockLastInfo`. */
  getLastRecord(): void {
    this.records.start();
  }

  /**
   * True if both records and status have failed to load. One failure isn't enough, because the banner for this
   * state moves the whole screen.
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
    // `md5Value` is the key of the row, so it must be unique.
    this.unLockLastInfo = records.filter(
      ({ md5Value }, index) => records.findIndex((one) => one.md5Value === md5Value) === index,
    );
    lastKnown(this.lockInfo).records = this.unLockLastInfo;
    this.cancelNameRetry();
    if (hasMissingNames) {
      this.cancelNameRetry = this.runAfter(LOCK_RETRY_INTERVAL_MS, () => this.getLastRecord());
    }
    // A new record of a D1 lock means that the lock's state may have changed too. Without a new record,
    // `observableStruct` has kept the old array.
    if (this.isD1 && previousRecords && this.unLockLastInfo !== previousRecords) {
      this.getLockStatus();
    }
  }
}
