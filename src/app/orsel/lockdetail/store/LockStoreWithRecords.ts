import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { lastKnown } from '@orsel/framework/lock/lastKnown';
import { Poll } from '@orsel/framework/Poll';
import { cloudOf, type LastRecords, type LockRecord } from '@orsel/generallock/lockCloud';
import { actionBound, observable, observableStruct } from 'mobx';
import { GAP, LockStoreWithStatus } from './LockStoreWithStatus';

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
    ask: (signal) => cloudOf(this.lockInfo).lastRecords(signal),
    take: (last) => this.showRecords(last),
    onFailure: () => {
      this.isRefreshing = false;
      this.haveRecordsFailed = true;
    },
    gap: GAP,
    // A lock that tells its state also tells by it when there may be more.
    untilAnswered: !this.isD1,
  });
  private stopHearing = () => {};

  override componentWillMount(): void {
    super.componentWillMount();
    this.askAnew();
    this.stopHearing = this.addListener(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, () =>
      this.askAnew(),
    );
  }

  @actionBound onRefreshHandle(): void {
    this.isRefreshing = true;
    this.getLockStatus();
    this.records.refresh();
  }

  getLastRecord(): void {
    this.records.start();
  }

  protected override onLockNews(): void {
    this.getLastRecord();
  }

  protected override stopAsking(): void {
    super.stopAsking();
    this.stopHearing();
    this.records.stop();
  }

  private askAnew() {
    this.getLockStatus();
    this.getLastRecord();
  }

  private showRecords({ records, hasNews }: LastRecords) {
    this.isRefreshing = false;
    this.haveRecordsFailed = false;
    this.showWarningRecordMask = hasNews;
    this.unLockLastInfo = records.filter(
      ({ md5Value }, place) => records.findIndex((one) => one.md5Value === md5Value) === place,
    );
    lastKnown(this.lockInfo).records = this.unLockLastInfo;
  }
}
