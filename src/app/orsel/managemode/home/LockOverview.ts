import { given } from '@orsel/foundation/results/given';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { shownLogs } from '@orsel/framework/manage/lockLogs';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { managedNetwork } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { managedUsers } from '@orsel/lockchannel/UserController';
import { actionBound, observable, observableRef, runInAction } from 'mobx';
import { countLogs } from '../countLogs';
import { readUsers } from '../users/lockRecords';
import { NetworkState } from './NetworkState';

const SHOWN_LOGS = 2;

/** What the home screen tells of the lock: asked for as a whole, one question after the other. */
export class LockOverview {
  /** Nothing before the lock has told them. */
  @observableRef accessor lastLogs: readonly ShownLogRecord[] | undefined;
  @observable accessor hasFailed = false;

  private isWanted = false;

  constructor(private readonly store: ManagedLockStore) {}

  get network(): number {
    const { lockInfo: lock, networkState = NetworkState.JOINING } = managedLock();
    if (!lock?.wifiEnable) {
      return NetworkState.OFF;
    }
    const isUnknown = networkState === NetworkState.JOINING;
    return isUnknown && !lock.hotspot.hotSpotName ? NetworkState.NONE : networkState;
  }

  get userCount(): number {
    return managedLock().lockUsers?.length ?? 0;
  }

  @actionBound load(): Promise<void> {
    this.isWanted = true;
    return this.askAll();
  }

  @actionBound forgetLogs(): void {
    this.lastLogs = [];
  }

  /** What is wanted once more meanwhile is asked after that: its first questions may lie behind already. */
  private readonly askAll = oneAtATime(async () => {
    while (this.isWanted) {
      this.isWanted = false;
      await this.follow([() => this.askNetwork(), readUsers, () => this.askLogs()]);
    }
  });

  /** Until one fails, or the user has gone on: when they come back, all is asked anew. */
  private async follow(questions: readonly (() => Operation<unknown>)[]): Promise<void> {
    runInAction(() => {
      this.hasFailed = false;
    });
    for (const ask of questions) {
      if (this.store.isLeft) {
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

  /** `BleMessageController` keeps how it stands. */
  private askNetwork(): Operation<unknown> {
    return managedLock().lockInfo?.wifiEnable
      ? managedLock().questions.ask(
          () => managedNetwork().sendNetworkTime(),
          ble.BLE_P_CMD_SNTP_RET,
        )
      : Promise.resolve({ data: undefined });
  }

  private async askLogs(): Operation<unknown> {
    const tryAgain = () => this.follow([() => this.askLogs()]);
    const counted = await countLogs(this.store, tryAgain);
    if (counted.failure) {
      return counted;
    }
    if (counted.data === 0) {
      this.forgetLogs();
      return counted;
    }
    const size = Math.min(counted.data, SHOWN_LOGS);
    const reading = managedLock().questions.ask(
      () => managedUsers().sendUnlockLogFromLock(0, size),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    return given(reading, ({ logs }) =>
      runInAction(() => {
        this.lastLogs = shownLogs(logs.slice(0, SHOWN_LOGS));
      }),
    );
  }
}
