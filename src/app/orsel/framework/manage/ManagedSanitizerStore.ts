import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { sanitizers } from '@orsel/sanitizer/logic/SanitizerLocalController';
import type { AnswerCode, SanitizerAnswerData } from '@orsel/sanitizer/logic/SanitizerMessage';
import { startTimeout } from '@platform/startTimeout';
import type { BaseComponent } from '../BaseComponent';
import { ManagementStore, type WaitingOptions } from './ManagementStore';

export interface SanitizerCommandOptions<Answer = unknown>
  extends WaitingOptions<Answer | undefined> {
  /** Distinguishes answers with the same command code. */
  isAnswer?: (data: Answer) => boolean;
  timeoutMs?: number;
  /** True if a timeout isn't a failure, e.g. because some models don't answer. */
  isOptional?: boolean;
  /** True if the command may be sent again after the connection was lost. */
  isIdempotent?: boolean;
  cancelWhen?: Promise<unknown>;
}

export type SanitizerMessageHandlers = {
  readonly [Code in AnswerCode]?: (data: SanitizerAnswerData<Code>) => void;
};

const messages = EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA;

const ANSWER_TIMEOUT_MS = 10_000;

/** Stores of the sanitizer's open screens, the lowest screen first. */
const openStores = new Set<ManagedSanitizerStore>();

/** Base class of the stores of screens that manage a sanitizer over Bluetooth or the cloud. */
export abstract class ManagedSanitizerStore<
  View extends BaseComponent = BaseComponent,
> extends ManagementStore<View> {
  /** Handlers for all messages of the sanitizer, including the answers that `sendCommand` returns. */
  protected readonly sanitizerMessageHandlers: SanitizerMessageHandlers = {};
  /** Changes with the same command code are sent one at a time, because answers carry no request ID. */
  private readonly pendingChanges = new Map<AnswerCode, Promise<unknown>>();
  private readonly pendingAnswers = new Set<Promise<unknown>>();

  override componentWillMount(options?: { requireNetInfo: boolean }): void {
    super.componentWillMount(options);
    openStores.add(this);
    this.addCleanup(() => openStores.delete(this));
    this.addListener(messages, ({ cmd, data }) =>
      this.sanitizerMessageHandlers[cmd]?.(data as never),
    );
  }

  /**
   * Sends a command and waits for the answer with the command code `code`. Shows a failure, and then resolves
   * with undefined.
   * Stops waiting when the screen closes, unless `messageIfUserLeft` is set.
   */
  sendCommand<Code extends AnswerCode>(
    send: () => Operation<unknown>,
    code: Code,
    options: SanitizerCommandOptions<SanitizerAnswerData<Code>> = {},
  ): Promise<SanitizerAnswerData<Code> | undefined> {
    if (options.messageIfUserLeft === undefined) {
      return this.waitForAnswer(this.exchange(send, code, options), options);
    }
    // Uses the store of the lowest screen, which stays open longest, so that the change continues when this
    // screen closes.
    const [host = this] = openStores;
    const previous = host.pendingChanges.get(code);
    const change = (async () => {
      await previous;
      return host.exchange(send, code, options);
    })();
    host.pendingChanges.set(code, change);
    return this.waitForAnswer(change, options);
  }

  /** Resolves when all commands of this screen have been answered or have timed out. */
  async waitForAllAnswers(): Promise<void> {
    await Promise.all(this.pendingAnswers);
  }

  /** Sends a command and waits for the answer until the screen closes. */
  private exchange<Answer>(
    send: () => Operation<unknown>,
    code: AnswerCode,
    options: SanitizerCommandOptions<Answer>,
  ): Operation<Answer | undefined> {
    const { isAnswer = () => true, timeoutMs = ANSWER_TIMEOUT_MS } = options;
    const { isOptional, isIdempotent, cancelWhen } = options;
    const answer = new Promise<Outcome<Answer | undefined>>((resolve) => {
      const end = (outcome: Outcome<Answer | undefined>) => {
        this.pendingAnswers.delete(answer);
        stopListening();
        stopResending();
        cancelTimeout();
        resolve(outcome);
      };
      let lastAttempt = 0;
      const sendAttempt = async () => {
        lastAttempt += 1;
        const attempt = lastAttempt;
        const { failure } = await send();
        // After a reconnect, the failure of an earlier attempt no longer matters.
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
      const stopResending = isIdempotent
        ? this.whenConnectionRestored(sendAttempt)
        : () => undefined;
      const cancelTimeout = this.addCleanup(
        startTimeout(timeoutMs, () =>
          end(isOptional ? { data: undefined } : { failure: new BaseException() }),
        ),
      );
      sendAttempt();
      cancelWhen?.then(() => end({ data: undefined }));
    });
    this.pendingAnswers.add(answer);
    return answer;
  }

  /** Runs `work` when the app switches from Bluetooth to the cloud, or when the cloud is reachable again. */
  private whenConnectionRestored(work: () => void): () => void {
    let usesBluetooth = sanitizers().getIsBluetoothMode();
    const stopBluetoothListener = this.addListener(
      EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE,
      () => {
        const isLost = usesBluetooth && !sanitizers().getIsBluetoothMode();
        // The sanitizer can still be reached through the cloud.
        if (isLost && sanitizers().getAccessoryOnline()) {
          usesBluetooth = false;
          work();
        }
      },
    );
    const stopCloudListener = this.addListener(
      EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE,
      (state) => {
        if (!usesBluetooth && state === connections.MQTT_CONNECT_STATE.CONNECT_SUCCESS) {
          work();
        }
      },
    );
    return () => {
      stopBluetoothListener();
      stopCloudListener();
    };
  }

  /**
   * Undefined if the cloud forwards the commands, so that the loading indicator can report a missing network.
   */
  protected override get defaultLoadingMessage(): string | undefined {
    return sanitizers().getIsBluetoothMode() ? super.defaultLoadingMessage : undefined;
  }

  protected leaveDevice(): void {
    // The sanitizer detects the disconnect by itself.
  }

  protected sendHeartbeat(): void {
    // Any command resets the idle timeout of the sanitizer.
    this.request(sanitizers().getDeviceInfo());
  }
}
