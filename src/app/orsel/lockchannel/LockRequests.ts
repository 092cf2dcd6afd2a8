import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { startTimeout } from '@platform/startTimeout';
import type { LockMessage } from './LockMessage';

export type MessageCode = LockMessage['cmd'];
export type MessageData<Code extends MessageCode> = Extract<LockMessage, { cmd: Code }>['data'];

export interface LockRequestOptions<Data> {
  /** Parameter ID, for answers that contain one. Requests for different parameters can run in parallel. */
  parameter?: number;
  /** Checks whether a message is the answer, in case other messages have the same code. */
  isAnswer?: (data: Data) => boolean;
  /**
   * Default: 10 seconds. If the lock is silent for that long, the connection is closed. So use less for
   * commands that the lock doesn't always answer.
   */
  timeoutMs?: number;
  /** The request fails when this promise resolves. */
  cancelWhen?: Promise<unknown>;
}

/** The lock answered, but refused to send the requested data. */
export class LockRefusal extends BaseException {
  override readonly name = 'LockRefusal';
}

interface PendingRequest {
  handleMessage(message: LockMessage): void;
  fail(): void;
  dispose(): void;
}

const ANSWER_TIMEOUT_MS = 10_000;

const matchesParameter = (parameter: number | undefined, { data }: LockMessage) =>
  parameter === undefined ||
  (typeof data === 'object' && 'paramID' in data && data.paramID === parameter);

/**
 * Pending requests to the managed lock. Answers carry no request ID, only a command code, so requests with
 * the same code are sent one at a time.
 */
export class LockRequests {
  private readonly pending = new Set<PendingRequest>();
  private readonly lastRequests = new Map<string, Promise<unknown>>();
  private messageCount = 0;
  private disconnectCount = 0;

  /** `onSilence` closes the connection. It is called if the lock seems to be out of reach. */
  constructor(private readonly onSilence: () => void) {}

  sendAndWait<Code extends MessageCode>(
    send: () => Operation<unknown>,
    answerCode: Code,
    options: LockRequestOptions<MessageData<Code>> = {},
  ): Operation<MessageData<Code>> {
    const queueKey = [answerCode, options.parameter].join(' ');
    const previous = this.lastRequests.get(queueKey);
    const { disconnectCount } = this;
    const request = (async () => {
      await previous;
      // Drops the request after a disconnect, because the next connection may be to another lock.
      return disconnectCount === this.disconnectCount
        ? this.sendNow(send, answerCode, options)
        : { failure: new BaseException() };
    })();
    this.lastRequests.set(queueKey, request);
    return request;
  }

  handleMessage(message: LockMessage): void {
    this.messageCount += 1;
    for (const request of this.pending) {
      request.handleMessage(message);
    }
  }

  handleDisconnect(): void {
    this.disconnectCount += 1;
    for (const request of this.pending) {
      request.fail();
    }
  }

  /**
   * Drops all pending requests at sign-out. Their promises never settle, but the screens that wait for them
   * close anyway.
   */
  disposeAll(): void {
    for (const request of this.pending) {
      request.dispose();
    }
  }

  private sendNow<Code extends MessageCode>(
    send: () => Operation<unknown>,
    answerCode: Code,
    options: LockRequestOptions<MessageData<Code>>,
  ): Operation<MessageData<Code>> {
    const { parameter, isAnswer = () => true, timeoutMs = ANSWER_TIMEOUT_MS, cancelWhen } = options;
    return new Promise((resolve) => {
      const settle = (outcome: Outcome<MessageData<Code>>) => {
        request.dispose();
        resolve(outcome);
      };
      const request: PendingRequest = {
        handleMessage(message) {
          const data = message.data as MessageData<Code>;
          if (
            message.cmd === answerCode &&
            matchesParameter(parameter, message) &&
            isAnswer(data)
          ) {
            const failure = message.isRefusal && new LockRefusal();
            settle((failure ? { failure } : { data }) as Outcome<MessageData<Code>>);
          }
        },
        fail: () => settle({ failure: new BaseException() }),
        dispose: () => {
          cancelTimeout();
          this.pending.delete(request);
        },
      };
      const messageCountBefore = this.messageCount;
      const cancelTimeout = startTimeout(timeoutMs, () => {
        request.fail();
        // The lock is only out of reach if it had enough time to answer and isn't busy with another request.
        if (
          timeoutMs >= ANSWER_TIMEOUT_MS &&
          this.messageCount === messageCountBefore &&
          this.pending.size === 0
        ) {
          this.onSilence();
        }
      });
      this.pending.add(request);
      cancelWhen?.then(request.fail);
      send().then(({ failure }) => failure && settle({ failure }));
    });
  }
}
