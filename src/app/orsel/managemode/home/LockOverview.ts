/*
 * Reads the users and then the latest log records of the managed lock, and afterwards starts a
 * network check without waiting for it. The network state and the number of users are derived from
 * `managedLock()` at each access, so this object stores just the log records and a failure flag.
 * Each request reports its failure in its outcome, and `runInSequence` turns the first one into
 * `hasFailed` and drops the requests after it.
 */
import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { toShownLogs } from '@orsel/framework/manage/lockLogs';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { coalesceCalls } from '../coalesceCalls';
import { readLogCount } from '../readLogCount';
import { checkLockNetwork } from '../settings/network/checkLockNetwork';
import { readUsers } from '../users/lockRecords';
import { NetworkState } from './NetworkState';

const SHOWN_LOGS = 2;

/** State of the lock for the first screen of management mode: network, users and latest log records. */
export class LockOverview {
  /**
   * Undefined until the log has been read or cleared, empty if the lock has no records. A failed
   * reload keeps the earlier records.
   */
  @observableRef accessor lastLogs: readonly ShownLogRecord[] | undefined;
  @observable accessor hasFailed = false;

  constructor(private readonly store: ManagedLockStore) {}

  get network(): number {
    const { lockInfo: lock, networkState = NetworkState.JOINING } = managedLock();
    // Missing lock info also counts as switched off.
    if (!lock?.wifiEnable) {
      return NetworkState.OFF;
    }
    // `hotspot` is the Wi-Fi network that the lock uses, not its own hotspot.
    const isJoining = networkState === NetworkState.JOINING;
    // A missing state counts as `JOINING`. With no network name this gives `NONE` (102), with a
    // name it stays 1. Other codes pass through unchanged.
    return isJoining && !lock.hotspot.hotSpotName ? NetworkState.NONE : networkState;
  }

  get userCount(): number | undefined {
    return managedLock().lockUsers?.length;
  }

  /** Doesn't wait for the network check, because the lock may need a minute to connect. */
  readonly load = coalesceCalls(async () => {
    await this.runInSequence([readUsers, () => this.readLogs()]);
    // This point is also reached after a failed request, so the network is checked even then.
    // `hasUserLeft` is read again because the user may leave while the requests run.
    if (managedLock().lockInfo?.wifiEnable && !this.store.hasUserLeft) {
      this.checkNetwork();
    }
  });
  private readonly checkNetwork = coalesceCalls(checkLockNetwork);

  @actionBound clearLogs(): void {
    this.lastLogs = [];
  }

  private async runInSequence(requests: readonly (() => Operation<unknown>)[]): Promise<void> {
    // Reset before the first request, so that a retry shows as loading instead of failed.
    runInAction(() => {
      this.hasFailed = false;
    });
    for (const send of requests) {
      if (this.store.hasUserLeft) {
        return;
      }
      if ((await send()).failure) {
        runInAction(() => {
          this.hasFailed = true;
        });
        return;
      }
    }
  }

  private async readLogs(): Operation<unknown> {
    // The retry goes through `runInSequence`, which updates `hasFailed`.
    const retry = () => this.runInSequence([() => this.readLogs()]);
    const logCount = await readLogCount(this.store, retry);
    if (logCount.failure) {
      return logCount;
    }
    // An empty log needs no request for records. Clearing the list ends the loading state, and the
    // returned count has no failure, so the sequence goes on.
    if (logCount.data === 0) {
      this.clearLogs();
      return logCount;
    }
    // A log with 1 record gives a size of 1, a log with 50 gives 2.
    const size = Math.min(logCount.data, SHOWN_LOGS);
    const request = managedLock().requests.sendAndWait(
      () => managedUsers().sendUnlockLogFromLock(0, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    return mapOutcome(request, ({ logs }) =>
      runInAction(() => {
        this.lastLogs = toShownLogs(logs.slice(0, SHOWN_LOGS));
      }),
    );
  }
}
