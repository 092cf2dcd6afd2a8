import type { Operation } from '@orsel/foundation/results/Outcome';
import { shownLogs } from '@orsel/framework/manage/lockLogs';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import { NetController } from '@orsel/lockchannel/NetController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { UserController } from '@orsel/lockchannel/UserController';
import { actionBound, observable, observableRef, runInAction, when } from 'mobx';
import { NetworkState } from './NetworkState';

const SHOWN_LOGS = 2;

/** What the home screen tells of the lock: asked for as a whole, one question after the other. */
export class LockOverview {
  @observable private accessor toldNetwork: number = NetworkState.JOINING;
  /** Nothing before the lock has told them. */
  @observableRef accessor lastLogs: readonly ShownLogRecord[] | undefined;
  @observable accessor hasFailed = false;

  private isWanted = false;

  constructor(private readonly store: ManagedLockStore) {}

  get network(): number {
    const { lock } = this.store;
    if (!lock?.wifiEnable) {
      return NetworkState.OFF;
    }
    const isUnknown = this.toldNetwork === NetworkState.JOINING;
    return isUnknown && !lock.hotspot.hotSpotName ? NetworkState.NONE : this.toldNetwork;
  }

  get userCount(): number {
    return BleMessageController.getInstance().lockUsers?.length ?? 0;
  }

  /** `network`: what is known of it so far. */
  @actionBound load(network: number = NetworkState.JOINING): Promise<void> {
    this.toldNetwork = network;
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
      await this.follow(
        async () => (await this.askNetwork()) && (await this.askUsers()) && (await this.askLogs()),
      );
    }
  });

  /** `work` tells whether the lock has answered everything. */
  private async follow(work: () => Promise<boolean>): Promise<void> {
    runInAction(() => {
      this.hasFailed = false;
    });
    const isComplete = await work();
    runInAction(() => {
      this.hasFailed = !isComplete;
    });
  }

  private async askNetwork(): Promise<boolean> {
    if (!this.store.lock?.wifiEnable) {
      return true;
    }
    const net = NetController.getInstance();
    const answer = await this.ask(() => net.sendNetworkTime(), ble.BLE_P_CMD_SNTP_RET);
    if (!answer) {
      return false;
    }
    runInAction(() => {
      this.toldNetwork = answer.retCode;
    });
    return true;
  }

  /** `BleMessageController` keeps them. */
  private async askUsers(): Promise<boolean> {
    const users = UserController.getInstance();
    return !!(await this.ask(() => users.sendUserListFromLock(), ble.BLE_P_CMD_USER_LIST_RET));
  }

  private async askLogs(): Promise<boolean> {
    const users = UserController.getInstance();
    const counted = await this.ask(
      () => users.sendUnlockLogCountFromLock(),
      ble.BLE_CMD_LOG_GET_EVENT_COUNT_RET,
    );
    if (!counted) {
      return false;
    }
    if (counted.retCode !== 0) {
      this.offerRetry();
      return false;
    }
    if (counted.count === 0) {
      this.forgetLogs();
      return true;
    }
    const read = await this.ask(
      () => users.sendUnlockLogFromLock(0, Math.min(counted.count, SHOWN_LOGS)),
      ble.BLE_CMD_LOG_READ_EVENTS_RET,
    );
    runInAction(() => {
      this.lastLogs = read ? shownLogs(read.logs.slice(0, SHOWN_LOGS)) : this.lastLogs;
    });
    return read !== undefined;
  }

  private offerRetry() {
    this.store.pageView.showWarnPopup({
      content: '获取开锁记录条数失败，是否重试？',
      canBtnTxt: '取消',
      confirmBtnTxt: '重试',
      confirmBtnOnPress: () => this.follow(() => this.askLogs()),
    });
  }

  /**
   * Waits until no other screen is in front: those ask the same, and the lock's answers don't say who has
   * asked. The screen shows by itself that something is on its way.
   */
  private async ask<Of extends LockMessage['cmd']>(send: () => Operation<unknown>, code: Of) {
    await when(() => this.store.isInFront);
    return this.store.ask(send, code, undefined, { isShown: true });
  }
}
