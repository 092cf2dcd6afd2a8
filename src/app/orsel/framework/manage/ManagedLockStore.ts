import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { MessageCode, MessageData, QuestionOptions } from '@orsel/lockchannel/LockQuestions';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

type AskOptions<Of extends MessageCode> = WaitingOptions<MessageData<Of>> &
  QuestionOptions<MessageData<Of>>;

interface ChangeOptions<Of extends MessageCode> extends AskOptions<Of> {
  proof: () => Outcome<MessageData<Of>> | undefined;
}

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

  /**
   * The same for a command that changes what the lock tells of itself. Where the answer is lost, or nobody
   * waits for it any more, the lock is asked what it has then. `proof` gives the lost answer, where that shows that
   * the lock has done it.
   */
  async askToChange<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    { proof, ...options }: ChangeOptions<Of>,
  ): Promise<MessageData<Of> | undefined> {
    const lock = managedLock();
    const change = async (): Operation<MessageData<Of>> => {
      const outcome = await lock.questions.ask(send, code, options);
      if (!outcome.failure) {
        return outcome;
      }
      const { failure } = await lock.readLockInfo();
      return (!failure && proof()) || outcome;
    };
    const answer = await this.answerOf(change(), options);
    if (answer === undefined) {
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
