import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockRequestOptions, MessageCode, MessageData } from '@orsel/lockchannel/LockRequests';
import { type AnswerRecovery, sendLockCommand } from '@orsel/lockchannel/lockCommands';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

type LockCommandOptions<Code extends MessageCode> = WaitingOptions<MessageData<Code>> &
  LockRequestOptions<MessageData<Code>>;

type LockChangeOptions<Code extends MessageCode> = LockCommandOptions<Code> &
  Pick<AnswerRecovery<Code>, 'recoverAnswer'>;

export type LockMessageHandlers = {
  readonly [Code in MessageCode]?: (data: MessageData<Code>) => void;
};

const messages = EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE;

/** Base class of the stores of screens that manage a lock. */
export abstract class ManagedLockStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** Handlers for all messages of the lock, including the answers that `sendCommand` returns. */
  protected readonly lockMessageHandlers: LockMessageHandlers = {};

  private readonly initialLockSn = managedLock().lockSn;

  /**
   * False if the user has started to manage another lock. Pending changes must not be sent to the other lock.
   */
  get isSameLock(): boolean {
    return managedLock().lockSn === this.initialLockSn;
  }

  /** Undefined until the lock has sent its configuration. */
  get lock() {
    return managedLock().lockInfo;
  }

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(messages, ({ cmd, data }) => this.lockMessageHandlers[cmd]?.(data as never));
  }

  /** Sends a command and waits for the answer with the command code `code`. */
  sendCommand<Code extends MessageCode>(
    send: () => Operation<unknown>,
    code: Code,
    options: LockCommandOptions<Code> = {},
  ): Promise<MessageData<Code> | undefined> {
    return this.waitForAnswer(managedLock().requests.sendAndWait(send, code, options), options);
  }

  /**
   * For commands that change the configuration of the lock. If the answer is lost, `recoverAnswer` derives it
   * from the new configuration.
   */
  async sendChange<Code extends MessageCode>(
    send: () => Operation<unknown>,
    code: Code,
    { recoverAnswer, ...options }: LockChangeOptions<Code>,
  ): Promise<MessageData<Code> | undefined> {
    const lock = managedLock();
    const recovery = { refresh: lock.readLockInfo, recoverAnswer };
    const answer = await this.waitForAnswer(
      sendLockCommand(send, code, recovery, options),
      options,
    );
    if (answer === undefined) {
      // The lock may still have applied the change, so this reads its configuration.
      lock.sendGetLockInfoFromLock();
    }
    return answer;
  }

  protected leaveDevice(): void {
    managedLock().sendExitManage();
    // Clears the users of this lock, so that they don't appear in the log of the next lock.
    Config.getInstance().setServerLockUser(null);
  }

  protected sendHeartbeat(): void {
    managedLock().sendHeartBeatData();
  }
}
