import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { LockRequestOptions, MessageCode, MessageData } from '@orsel/lockchannel/LockRequests';
import { type AnswerRecovery, sendLockCommand } from '@orsel/lockchannel/lockCommands';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

type LockCommandOptions<Of extends MessageCode> = WaitingOptions<MessageData<Of>> &
  LockRequestOptions<MessageData<Of>>;

type LockChangeOptions<Of extends MessageCode> = LockCommandOptions<Of> &
  Pick<AnswerRecovery<Of>, 'recoverAnswer'>;

/** Handlers for messages of the lock, by command code. */
export type LockMessageHandlers = {
  readonly [Of in MessageCode]?: (data: MessageData<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE;

/** Base class of the stores in management mode. */
export abstract class ManagedLockStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For messages that aren't an answer to this screen. Answers are returned by `sendCommand`. */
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
  sendCommand<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: LockCommandOptions<Of> = {},
  ): Promise<MessageData<Of> | undefined> {
    return this.waitForAnswer(managedLock().requests.sendAndWait(send, code, options), options);
  }

  /**
   * For commands that change the configuration of the lock. If the answer is lost, `recoverAnswer` derives it
   * from the new configuration.
   */
  async sendChange<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    { recoverAnswer, ...options }: LockChangeOptions<Of>,
  ): Promise<MessageData<Of> | undefined> {
    const lock = managedLock();
    const recovery = { refresh: lock.readLockInfo, recoverAnswer };
    const answer = await this.waitForAnswer(
      sendLockCommand(send, code, recovery, options),
      options,
    );
    if (answer === undefined) {
      // Reads the configuration again: the lock may have applied the change although no answer arrived.
      lock.sendGetLockInfoFromLock();
    }
    return answer;
  }

  protected leaveDevice(): void {
    managedLock().sendExitManage();
    // Clears the users of this lock, so that they don't appear in the log of the next one.
    Config.getInstance().setServerLockUser(null);
  }

  protected sendHeartbeat(): void {
    managedLock().sendHeartBeatData();
  }
}
