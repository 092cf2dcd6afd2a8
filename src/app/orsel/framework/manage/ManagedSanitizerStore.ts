import { EventType } from '@orsel/foundation/constants/EventType';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { SanitizerLocalController } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { ReplyCode, SanitizerAnswer } from '@orsel/sanitizer/logic/SanitizerMessage';
import type { BaseComponent } from '../BaseComponent';
import { type AnswerOptions, ManagementStore } from './ManagementStore';

/** What a screen does with the sanitizer's messages, by their code. */
export type SanitizerReactions = {
  readonly [Of in ReplyCode]?: (data: SanitizerAnswer<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA;
const sanitizers = () => SanitizerLocalController.getInstance();

/** Base of the stores of screens on which a sanitizer is managed, near it or from afar. */
export abstract class ManagedSanitizerStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the sanitizer says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly sanitizerMessages: SanitizerReactions = {};

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    this.addListener(messages, (message) => {
      if (sanitizers().isCurrentManagementDevMessage(message)) {
        this.sanitizerMessages[message.cmd]?.(message.data as never);
      }
    });
  }

  /**
   * Sends a command and gives what the sanitizer answers, or nothing: then the user knows why. Where one
   * command has several answers, `isAnswer` tells which is meant.
   */
  async ask<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    isAnswer: (data: SanitizerAnswer<Of>) => boolean = () => true,
    options?: AnswerOptions,
  ): Promise<SanitizerAnswer<Of> | undefined> {
    const message = await this.answerTo(
      send,
      messages,
      (answer) =>
        answer.cmd === code &&
        sanitizers().isCurrentManagementDevMessage(answer) &&
        isAnswer(answer.data as SanitizerAnswer<Of>),
      options,
    );
    return message?.data as SanitizerAnswer<Of> | undefined;
  }

  protected leaveDevice(): void {
    // It notices by itself.
  }

  protected stayWithDevice(): void {
    // Any command will do: with it the time without one begins anew.
    this.request(sanitizers().getDeviceInfo());
  }
}
