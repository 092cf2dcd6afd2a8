import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { ReplyCode, SanitizerReplyData } from '@orsel/sanitizer/logic/SanitizerMessage';
import { startTimeout } from '@platform/startTimeout';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

export interface SanitizerCommandOptions<Answer = unknown>
  extends WaitingOptions<Answer | undefined> {
  /** Where one command has several answers: whether this is the one that is meant. */
  isAnswer?: (data: Answer) => boolean;
  /** Milliseconds, for what takes the sanitizer longer than most. */
  timeoutMs?: number;
  /** Not every sanitizer answers: its silence is no failure. */
  isOptional?: boolean;
  /** Twice does no harm: it goes out again when the answer is lost with the connection. */
  isIdempotent?: boolean;
  /** Once this has ended, nobody waits any more. */
  cancelWhen?: Promise<unknown>;
}

/** What a screen does with the sanitizer's messages, by their code. */
export type SanitizerMessageHandlers = {
  readonly [Of in ReplyCode]?: (data: SanitizerReplyData<Of>) => void;
};

const messages = EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA;

/** Milliseconds in which a sanitizer answers, if it does. */
const ANSWER_TIMEOUT_MS = 10_000;

/** Those of one visit to a sanitizer. The first has the connection, and with it go all the others. */
const openStores = new Set<ManagedSanitizerStore>();

/** Base of the stores of screens on which a sanitizer is managed, near it or from afar. */
export abstract class ManagedSanitizerStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** For what the sanitizer says unasked, or to everybody; answers to this screen come from `ask`. */
  protected readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {};
  /** By their code, which is all that an answer tells of what it is for: the next one waits for the last. */
  private readonly pendingOrders = new Map<ReplyCode, Promise<unknown>>();
  /** What the sanitizer has still to answer. */
  private readonly pendingAnswers = new Set<Promise<unknown>>();

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    openStores.add(this);
    this.untilUnmount(() => openStores.delete(this));
    this.addListener(messages, ({ cmd, data }) =>
      this.sanitizerMessageHandlers[cmd]?.(data as never),
    );
  }

  /**
   * Sends a command and gives what the sanitizer answers, or nothing: then the user knows why. With the screen
   * ends the waiting, but for that of an order, which is told as `done`, wherever on the sanitizer's screens the
   * user is then.
   */
  sendCommand<Of extends ReplyCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: SanitizerCommandOptions<SanitizerReplyData<Of>> = {},
  ): Promise<SanitizerReplyData<Of> | undefined> {
    if (options.messageIfUserLeft === undefined) {
      return this.waitForAnswer(this.exchange(send, code, options), options);
    }
    const [host = this] = openStores;
    const former = host.pendingOrders.get(code);
    const order = (async () => {
      await former;
      return host.exchange(send, code, options);
    })();
    host.pendingOrders.set(code, order);
    return this.waitForAnswer(order, options);
  }

  /** Ends when it has answered all that this screen has sent so far, or has had the time for that. */
  async waitForAllAnswers(): Promise<void> {
    await Promise.all(this.pendingAnswers);
  }

  /** It ends with the screen, and then nothing comes of it. */
  private exchange<Answer>(
    send: () => Operation<unknown>,
    code: ReplyCode,
    options: SanitizerCommandOptions<Answer>,
  ): Operation<Answer | undefined> {
    const { isAnswer = () => true, timeoutMs = ANSWER_TIMEOUT_MS } = options;
    const { isOptional, isIdempotent, cancelWhen } = options;
    const question = new Promise<Outcome<Answer | undefined>>((resolve) => {
      const end = (outcome: Outcome<Answer | undefined>) => {
        this.pendingAnswers.delete(question);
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
      const stopFollowing = isIdempotent ? this.whenConnectionSwitches(post) : () => undefined;
      const stopWaiting = this.untilUnmount(
        startTimeout(timeoutMs, () =>
          end(isOptional ? { data: undefined } : { failure: new BaseException() }),
        ),
      );
      post();
      cancelWhen?.then(() => end({ data: undefined }));
    });
    this.pendingAnswers.add(question);
    return question;
  }

  /** Runs `work` when what was sent before is answered to nobody any more, and a way to the sanitizer is open. */
  private whenConnectionSwitches(work: () => void): () => void {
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
  protected override get defaultLoadingMessage(): string | undefined {
    return sanitizers().getIsBluetoothMode() ? super.defaultLoadingMessage : undefined;
  }

  protected leaveDevice(): void {
    // It notices by itself.
  }

  protected sendHeartbeat(): void {
    // Any command will do: with it the time without one begins anew.
    this.request(sanitizers().getDeviceInfo());
  }
}
