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

/** How it ended. Without a `taskId` the lock has not even begun. */
export interface EnrolmentResult {
  readonly retCode: number;
  readonly taskId?: number;
}

/** The lock reads a new key in. It leads: the phone only answers, and shows how far it is. */
export class Enrolment {
  /** How often the lock has felt the finger, or how far it is with a card. */
  @observable accessor step = 0;
  isRunning = false;
  private taskId: number | undefined;
  /** Takes the end that somebody waits for. */
  private finish: (ending?: EnrolmentResult) => void = () => undefined;

  constructor(private readonly store: ManagedLockStore) {
    store.addListener(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE, (message) =>
      this.handleMessage(message),
    );
    // A lock that has lost the phone forgets what it was about.
    store.addListener(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, (status) => {
      if (status === DISCONNECT) {
        this.finish();
      }
    });
  }

  /** Gives nothing when the lock stays silent or is lost on the way. */
  @actionBound async run(
    kind: SelectedKeyKind,
    key: NewKeyInfo,
  ): Promise<EnrolmentResult | undefined> {
    this.step = 0;
    this.taskId = undefined;
    this.isRunning = true;
    const ended = new Promise<EnrolmentResult | undefined>((resolve) => {
      this.finish = (ending) => {
        this.isRunning = false;
        resolve(ending);
      };
    });
    const start = await this.store.sendCommand(
      () => managedKeys().sendAddKeyStartReq(kind, key),
      ble.BLE_P_CMD_KEY_ADD_START_RET,
      { isUserInitiated: false, cancelWhen: ended },
    );
    if (!start) {
      // It may only be slow.
      this.abort();
    }
    if (start?.retCode !== 0) {
      this.finish(start);
    }
    return ended;
  }

  /** The lock need not wait for a finger or a card any more. */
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
      // Here and not where it is awaited: the next message may come in the same breath.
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

  /** The end of an earlier one may come late. Not every lock names what it ends, or has told its number. */
  private isCurrentTask(ended: number): boolean {
    return this.taskId === undefined || ended === 0 || ended === this.taskId;
  }
}
