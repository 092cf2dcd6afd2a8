import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { MessageCode, MessageData, QuestionOptions } from '@orsel/lockchannel/LockRequests';
import { giveOrder, type Traces } from '@orsel/lockchannel/lockCommands';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

type AskOptions<Of extends MessageCode> = WaitingOptions<MessageData<Of>> &
  QuestionOptions<MessageData<Of>>;

type ChangeOptions<Of extends MessageCode> = AskOptions<Of> & Pick<Traces<Of>, 'proof'>;

/** What a screen does with the lock's messages, by their code. */
export type LockReactions = {
  readonly [Of in MessageCode]?: (data: MessageData<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE;

/** Base of the stores of screens on which a lock is managed, by somebody who stands at it. */
export abstract class ManagedLockStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the lock says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly lockMessages: LockReactions = {};

  private readonly itsLock = managedLock().lockSn;

  /** What was wished for at one door must not go out at the next, whoever has left with a wish that still waited. */
  get isAtItsLock(): boolean {
    return managedLock().lockSn === this.itsLock;
  }

  /** What the lock has told of itself; nothing before it has. */
  get lock() {
    return managedLock().lockInfo;
  }

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(messages, ({ cmd, data }) => this.lockMessages[cmd]?.(data as never));
  }

  /** Sends a command and gives what the lock answers to it, or nothing, as `answerOf` has it. */
  ask<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: AskOptions<Of> = {},
  ): Promise<MessageData<Of> | undefined> {
    return this.answerOf(managedLock().questions.ask(send, code, options), options);
  }

  /** The same for a command that changes what the lock tells of itself. `proof`: the answer, where that is lost. */
  async askToChange<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    { proof, ...options }: ChangeOptions<Of>,
  ): Promise<MessageData<Of> | undefined> {
    const lock = managedLock();
    const traces = { read: lock.readLockInfo, proof };
    const answer = await this.answerOf(giveOrder(send, code, traces, options), options);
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

  protected stayWithDevice(): void {
    managedLock().sendHeartBeatData();
  }
}
