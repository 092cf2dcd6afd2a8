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

/** What a screen does with the lock's messages, by their code. */
export type LockMessageHandlers = {
  readonly [Of in MessageCode]?: (data: MessageData<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE;

/** Base of the stores of screens on which a lock is managed, by somebody who stands at it. */
export abstract class ManagedLockStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the lock says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly lockMessageHandlers: LockMessageHandlers = {};

  private readonly initialLockSn = managedLock().lockSn;

  /** What was wished for at one door must not go out at the next, whoever has left with a wish that still waited. */
  get isSameLock(): boolean {
    return managedLock().lockSn === this.initialLockSn;
  }

  /** What the lock has told of itself; nothing before it has. */
  get lock() {
    return managedLock().lockInfo;
  }

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(messages, ({ cmd, data }) => this.lockMessageHandlers[cmd]?.(data as never));
  }

  /** Sends a command and gives what the lock answers to it, or nothing, as `answerOf` has it. */
  sendCommand<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: LockCommandOptions<Of> = {},
  ): Promise<MessageData<Of> | undefined> {
    return this.waitForAnswer(managedLock().requests.sendAndWait(send, code, options), options);
  }

  /** The same for a command that changes what the lock tells of itself. `proof`: the answer, where that is lost. */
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
      // Nobody here has taken note of what the lock has now.
      lock.sendGetLockInfoFromLock();
    }
    return answer;
  }

  protected leaveDevice(): void {
    managedLock().sendExitManage();
    Config.getInstance().setServerLockUser(null);
  }

  protected sendHeartbeat(): void {
    managedLock().sendHeartBeatData();
  }
}
