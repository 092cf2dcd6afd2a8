import { mapOutcome } from '@orsel/foundation/results/mapOutcome';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { shownLogs } from '@orsel/framework/manage/lockLogs';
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

/** What the home screen tells of the lock: asked for as a whole, one question after the other. */
export class LockOverview {
  /** Nothing before the lock has told them. */
  @observableRef accessor lastLogs: readonly ShownLogRecord[] | undefined;
  @observable accessor hasFailed = false;

  constructor(private readonly store: ManagedLockStore) {}

  get network(): number {
    const { lockInfo: lock, networkState = NetworkState.JOINING } = managedLock();
    if (!lock?.wifiEnable) {
      return NetworkState.OFF;
    }
    const isUnknown = networkState === NetworkState.JOINING;
    return isUnknown && !lock.hotspot.hotSpotName ? NetworkState.NONE : networkState;
  }

  /** Nothing before the lock has told them. */
  get userCount(): number | undefined {
    return managedLock().lockUsers?.length;
  }

  /** The network comes last, and nobody waits for it: a lock may need a minute to reach that. */
  readonly load = coalesceCalls(async () => {
    await this.runInSequence([readUsers, () => this.readLogs()]);
    if (managedLock().lockInfo?.wifiEnable && !this.store.hasUserLeft) {
      this.checkNetwork();
    }
  });
  private readonly checkNetwork = coalesceCalls(checkLockNetwork);

  @actionBound clearLogs(): void {
    this.lastLogs = [];
  }

  /** Until one fails, or the user has gone on: when they come back, all is asked anew. */
  private async runInSequence(questions: readonly (() => Operation<unknown>)[]): Promise<void> {
    runInAction(() => {
      this.hasFailed = false;
    });
    for (const ask of questions) {
      if (this.store.hasUserLeft) {
        return;
      }
      if ((await ask()).failure) {
        runInAction(() => {
          this.hasFailed = true;
        });
        return;
      }
    }
  }

  private async readLogs(): Operation<unknown> {
    const tryAgain = () => this.runInSequence([() => this.readLogs()]);
    const counted = await readLogCount(this.store, tryAgain);
    if (counted.failure) {
      return counted;
    }
    if (counted.data === 0) {
      this.clearLogs();
      return counted;
    }
    const size = Math.min(counted.data, SHOWN_LOGS);
    const reading = managedLock().requests.sendAndWait(
      () => managedUsers().sendUnlockLogFromLock(0, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    return mapOutcome(reading, ({ logs }) =>
      runInAction(() => {
        this.lastLogs = shownLogs(logs.slice(0, SHOWN_LOGS));
      }),
    );
  }
}
