import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { ReplyCode, SanitizerAnswer } from '@orsel/sanitizer/logic/SanitizerMessage';
import { timeLimit } from '@platform/startTimeout';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

export interface AnswerOptions<Answer = unknown> extends WaitingOptions<Answer | undefined> {
  /** Where one command has several answers: whether this is the one that is meant. */
  isAnswer?: (data: Answer) => boolean;
  /** Milliseconds, for what takes the sanitizer longer than most. */
  patience?: number;
  /** Not every sanitizer answers: its silence is no failure. */
  isOptional?: boolean;
  /** Twice does no harm: it goes out again when the answer is lost with the connection. */
  isRepeatable?: boolean;
  /** Once this has ended, nobody waits any more. */
  giveUp?: Promise<unknown>;
}

/** What a screen does with the sanitizer's messages, by their code. */
export type SanitizerReactions = {
  readonly [Of in ReplyCode]?: (data: SanitizerAnswer<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA;

/** Milliseconds in which a sanitizer answers, if it does. */
const PATIENCE = 10_000;

/** Those of one visit to a sanitizer. The first has the connection, and with it go all the others. */
const visit = new Set<ManagedSanitizerStore>();

/** Base of the stores of screens on which a sanitizer is managed, near it or from afar. */
export abstract class ManagedSanitizerStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the sanitizer says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly sanitizerMessages: SanitizerReactions = {};
  /** By their code, which is all that an answer tells of what it is for: the next one waits for the last. */
  private readonly orders = new Map<ReplyCode, Promise<unknown>>();
  /** What the sanitizer has still to answer. */
  private readonly questions = new Set<Promise<unknown>>();

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    visit.add(this);
    this.untilUnmount(() => visit.delete(this));
    this.addListener(messages, ({ cmd, data }) => this.sanitizerMessages[cmd]?.(data as never));
  }

  /**
   * Sends a command and gives what the sanitizer answers, or nothing: then the user knows why. With the screen
   * ends the waiting, but for that of an order, which is told as `done`, wherever on the sanitizer's screens the
   * user is then.
   */
  ask<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: AnswerOptions<SanitizerAnswer<Of>> = {},
  ): Promise<SanitizerAnswer<Of> | undefined> {
    if (options.done === undefined) {
      return this.answerOf(this.exchange(send, code, options), options);
    }
    const [host = this] = visit;
    const former = host.orders.get(code);
    const order = (async () => {
      await former;
      return host.exchange(send, code, options);
    })();
    host.orders.set(code, order);
    return this.answerOf(order, options);
  }

  /** Ends when it has answered all that this screen has sent so far, or has had the time for that. */
  async hearsAll(): Promise<void> {
    await Promise.all(this.questions);
  }

  /** It ends with the screen, and then nothing comes of it. */
  private exchange<Answer>(
    send: () => Operation<unknown>,
    code: ReplyCode,
    options: AnswerOptions<Answer>,
  ): Operation<Answer | undefined> {
    const { isAnswer = () => true, patience = PATIENCE } = options;
    const { isOptional, isRepeatable, giveUp } = options;
    const question = new Promise<Outcome<Answer | undefined>>((resolve) => {
      const end = (outcome: Outcome<Answer | undefined>) => {
        this.questions.delete(question);
        stopListening();
        stopFollowing();
        stopWaiting();
        resolve(outcome);
      };
      let lastAttempt = 0;
      const post = async () => {
        lastAttempt += 1;
        const attempt = lastAttempt;
        const { failure } = await send();
        if (failure && attempt === lastAttempt) {
          end({ failure });
        }
      };
      const stopListening = this.addListener(messages, (message) => {
        const data = message.data as Answer;
        if (message.cmd === code && isAnswer(data)) {
          end({ data });
        }
      });
      const stopFollowing = isRepeatable ? this.whenAnswersAreLost(post) : () => undefined;
      const stopWaiting = this.untilUnmount(
        timeLimit(patience, () =>
          end(isOptional ? { data: undefined } : { failure: new BaseException() }),
        ),
      );
      post();
      giveUp?.then(() => end({ data: undefined }));
    });
    this.questions.add(question);
    return question;
  }

  /** Runs `work` when what was sent before is answered to nobody any more, and a way to the sanitizer is open. */
  private whenAnswersAreLost(work: () => void): () => void {
    let isNear = sanitizers().getIsBluetoothMode();
    const stopNear = this.addListener(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE, () => {
      const isLost = isNear && !sanitizers().getIsBluetoothMode();
      if (isLost && sanitizers().getAccessoryOnline()) {
        isNear = false;
        work();
      }
    });
    const stopFar = this.addListener(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE, (state) => {
      if (!isNear && state === connections.MQTT_CONNECT_STATE.CONNECT_SUCCESS) {
        work();
      }
    });
    return () => {
      stopNear();
      stopFar();
    };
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
