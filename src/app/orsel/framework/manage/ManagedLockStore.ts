import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { BleMessageController } from '@orsel/lockchannel/BleMessageController';
import type { LockMessage } from '@orsel/lockchannel/LockMessage';
import type { BaseComponent } from '../BaseComponent';
import { type AnswerOptions, ManagementStore } from './ManagementStore';

type Code = LockMessage['cmd'];
type DataOf<Of extends Code> = Extract<LockMessage, { cmd: Of }>['data'];

/** What a screen does with the lock's messages, by their code. */
export type LockReactions = { readonly [Of in Code]?: (data: DataOf<Of>) => void };

const messages = EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE;

/** Base of the stores of screens on which a lock is managed, by somebody who stands at it. */
export abstract class ManagedLockStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the lock says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly lockMessages: LockReactions = {};

  /** What the lock has told of itself; nothing before it has. */
  get lock() {
    return BleMessageController.getInstance().lockInfo;
  }

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(messages, ({ cmd, data }) => this.lockMessages[cmd]?.(data as never));
  }

  /**
   * Sends a command and gives what the lock answers, or nothing: then the user knows why. Where the same
   * code answers several commands, `isAnswer` tells which answer is meant.
   */
  async ask<Of extends Code>(
    send: () => Operation<unknown>,
    code: Of,
    isAnswer: (data: DataOf<Of>) => boolean = () => true,
    options?: AnswerOptions,
  ): Promise<DataOf<Of> | undefined> {
    const message = await this.answerTo(
      send,
      messages,
      ({ cmd, data }) => cmd === code && isAnswer(data as DataOf<Of>),
      options,
    );
    return message?.data as DataOf<Of> | undefined;
  }

  /**
   * The same for a command that changes what the lock tells of itself. It may have made the change without
   * an answer, or after the screen has gone: then it is asked what it has now.
   */
  async askToChange<Of extends Code>(
    send: () => Operation<unknown>,
    code: Of,
    isAnswer?: (data: DataOf<Of>) => boolean,
    options?: AnswerOptions,
  ): Promise<DataOf<Of> | undefined> {
    let isAnswered = false;
    const end = this.untilUnmount(() => {
      if (!isAnswered) {
        BleMessageController.getInstance().sendGetLockInfoFromLock();
      }
    });
    const answer = await this.ask(send, code, isAnswer, options);
    isAnswered = answer !== undefined;
    end();
    return answer;
  }

  protected leaveDevice(): void {
    BleMessageController.getInstance().sendExitManage();
    Config.getInstance().setServerLockUser(null);
  }

  protected stayWithDevice(): void {
    BleMessageController.getInstance().sendHeartBeatData();
  }
}
