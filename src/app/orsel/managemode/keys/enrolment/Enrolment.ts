import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import type { SelectedKeyKind } from '@orsel/lockchannel/keyKinds';
import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { NewKeyInfo } from '@orsel/lockchannel/records/NewKeyInfo';
import { actionBound, observable } from 'mobx';

const { DISCONNECT } = connections.TCP_SOCKET_CONNECT_STATUS;

/** Without a `taskId`, the lock has refused to start. */
export interface EnrolmentResult {
  readonly retCode: number;
  readonly taskId?: number;
}

/**
 * Adds a new key to the lock. The lock controls the process: the phone acknowledges its messages and shows
 * the progress.
 */
export class Enrolment {
  /** Number of finger touches, or of completed steps with a card. */
  @observable accessor step = 0;
  isRunning = false;
  private taskId: number | undefined;
  /** Settles the promise returned by `run`. */
  private finish: (result?: EnrolmentResult) => void = () => undefined;

  constructor(private readonly store: ManagedLockStore) {
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, (message) =>
      this.handleMessage(message),
    );
    // The lock cancels the task when it loses the connection.
    store.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) => {
      if (status === DISCONNECT) {
        this.finish();
      }
    });
  }

  /** Resolves to undefined if the lock doesn't answer or the connection is lost. */
  @actionBound async run(
    kind: SelectedKeyKind,
    key: NewKeyInfo,
  ): Promise<EnrolmentResult | undefined> {
    this.step = 0;
    this.taskId = undefined;
    this.isRunning = true;
    const finished = new Promise<EnrolmentResult | undefined>((resolve) => {
      this.finish = (result) => {
        this.isRunning = false;
        resolve(result);
      };
    });
    const start = await this.store.sendCommand(
      () => managedKeys().sendAddKeyStartReq(kind, key),
      ble.BLE_P_CMD_KEY_ADD_START_RET,
      // The screen shows the progress and any error itself.
      { isBackground: true, cancelWhen: finished },
    );
    if (!start) {
      // The lock may have started the task although its answer is late.
      this.abort();
    }
    if (start?.retCode !== 0) {
      this.finish(start);
    }
    return finished;
  }

  abort(): void {
    if (this.isRunning) {
      this.isRunning = false;
      managedKeys().sendKeyAddAbort(this.taskId);
    }
  }

  private handleMessage(message: LockMessage) {
    if (!this.isRunning) {
      return;
    }
    switch (message.cmd) {
      // The next message may need this ID before `run` continues.
      case ble.BLE_P_CMD_KEY_ADD_START_RET:
        this.taskId = message.data.taskId;
        break;
      case ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ:
        this.step = message.data.currentStep;
        this.store.request(managedKeys().sendUserFingerGuideAuthKey());
        break;
      case ble.BLE_P_CMD_KEY_ADD_FOUND_KEY_REQ:
        this.step += 1;
        this.store.request(managedKeys().sendFoundAuthKey());
        break;
      case ble.BLE_P_CMD_KEY_ADD_FINISHED:
        if (this.isCurrentTask(message.data.taskId)) {
          this.step += message.data.retCode === 0 ? 1 : 0;
          this.finish(message.data);
        }
        break;
    }
  }

  /** Some locks don't send the task ID, or send 0. */
  private isCurrentTask(finishedTaskId: number): boolean {
    return this.taskId === undefined || finishedTaskId === 0 || finishedTaskId === this.taskId;
  }
}
