import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { EventPayloads } from '@orsel/foundation/events/EventPayloads';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { ReplyCode, SanitizerAnswer } from '@orsel/sanitizer/logic/SanitizerMessage';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

export interface AnswerOptions extends WaitingOptions {
  /** Milliseconds, for what takes the sanitizer longer than most. */
  patience?: number;
  /** Not every sanitizer answers: its silence is no failure. */
  isOptional?: boolean;
  /** Once this has ended, nobody waits any more. */
  giveUp?: Promise<unknown>;
}

/** What a screen does with the sanitizer's messages, by their code. */
export type SanitizerReactions = {
  readonly [Of in ReplyCode]?: (data: SanitizerAnswer<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA;
type Message = EventPayloads[typeof messages];

/** Milliseconds in which a sanitizer answers, if it does. */
const PATIENCE = 10_000;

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
    const isMeant = (message: Message) =>
      message.cmd === code &&
      sanitizers().isCurrentManagementDevMessage(message) &&
      isAnswer(message.data as SanitizerAnswer<Of>);
    const message = await this.answerOf(this.exchange(send, isMeant, options), options);
    return message?.data as SanitizerAnswer<Of> | undefined;
  }

  /** It ends with the screen, and then nothing comes of it. */
  private exchange(
    send: () => Operation<unknown>,
    isAnswer: (message: Message) => boolean,
    { patience = PATIENCE, isOptional, giveUp }: AnswerOptions = {},
  ): Operation<Message | undefined> {
    return new Promise((resolve) => {
      const end = (outcome: Outcome<Message | undefined>) => {
        stopListening();
        stopWaiting();
        resolve(outcome);
      };
      const stopListening = this.addListener(
        messages,
        (message) => isAnswer(message) && end({ data: message }),
      );
      const stopWaiting = this.after(patience, () =>
        end(isOptional ? { data: undefined } : { failure: new BaseException() }),
      );
      send().then(({ failure }) => failure && end({ failure }));
      giveUp?.then(() => end({ data: undefined }));
    });
  }

  /** From afar it is the network that everything waits for. */
  protected override get waiting(): string | undefined {
    return sanitizers().getIsBluetoothMode() ? super.waiting : undefined;
  }

  protected leaveDevice(): void {
    // It notices by itself.
  }

  protected stayWithDevice(): void {
    // Any command will do: with it the time without one begins anew.
    this.request(sanitizers().getDeviceInfo());
  }
}
