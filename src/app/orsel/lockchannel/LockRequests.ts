import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { startTimeout } from '@platform/startTimeout';
import type { LockMessage } from './LockMessage';

export type MessageCode = LockMessage['cmd'];
/** What the lock says in a message of this code. */
export type MessageData<Of extends MessageCode> = Extract<LockMessage, { cmd: Of }>['data'];

export interface LockRequestOptions<Data> {
  /** Where the answers name the parameter that they are for. Questions for others need not wait. */
  parameter?: number;
  /** Where an answer tells in another way that it is for something else. */
  isAnswer?: (data: Data) => boolean;
  /** Milliseconds in which the lock answers, if it does. */
  timeoutMs?: number;
  /** Once this has ended, no answer is expected any more. */
  cancelWhen?: Promise<unknown>;
}

/** The lock has answered, but doesn't tell what it was asked for. */
export class LockRefusal extends BaseException {
  override readonly name = 'LockRefusal';
}

interface PendingRequest {
  handleMessage(message: LockMessage): void;
  fail(): void;
  dispose(): void;
}

const ANSWER_TIMEOUT_MS = 10_000;

const isFor = (parameter: number | undefined, { data }: LockMessage) =>
  parameter === undefined ||
  (typeof data === 'object' && 'paramID' in data && data.paramID === parameter);

/**
 * What the managed lock has been asked and hasn't answered yet. Only its code tells what an answer is for, so
 * a further question of the same code goes out once the former has been answered or given up, whichever screen
 * has asked and whether or not that is still there.
 */
export class LockRequests {
  private readonly pending = new Set<PendingRequest>();
  private readonly last = new Map<string, Promise<unknown>>();
  /** The messages that have come. */
  private messageCount = 0;
  /** The links that have ended. */
  private disconnectCount = 0;

  /** `onSilence`: nothing at all has come from the lock in the time in which it was to answer. */
  constructor(private readonly onSilence: () => void) {}

  /** Gives the lock's answer to this very command. Its silence is a failure without words. */
  sendAndWait<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: LockRequestOptions<MessageData<Of>> = {},
  ): Operation<MessageData<Of>> {
    const kind = [code, options.parameter].join(' ');
    const former = this.last.get(kind);
    const { disconnectCount } = this;
    const request = (async () => {
      await former;
      // The next link may lead to another lock.
      return disconnectCount === this.disconnectCount
        ? this.exchange(send, code, options)
        : { failure: new BaseException() };
    })();
    this.last.set(kind, request);
    return request;
  }

  handleMessage(message: LockMessage): void {
    this.messageCount += 1;
    for (const request of this.pending) {
      request.handleMessage(message);
    }
  }

  /** The link has ended: a lock that has lost the phone forgets what it was asked. */
  handleDisconnect(): void {
    this.disconnectCount += 1;
    for (const request of this.pending) {
      request.fail();
    }
  }

  /** Nobody is left who waits. */
  disposeAll(): void {
    for (const request of this.pending) {
      request.dispose();
    }
  }

  private exchange<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: LockRequestOptions<MessageData<Of>>,
  ): Operation<MessageData<Of>> {
    const { parameter, isAnswer = () => true, timeoutMs = ANSWER_TIMEOUT_MS, cancelWhen } = options;
    return new Promise((resolve) => {
      const close = (outcome: Outcome<MessageData<Of>>) => {
        request.dispose();
        resolve(outcome);
      };
      const request: PendingRequest = {
        handleMessage(message) {
          const data = message.data as MessageData<Of>;
          if (message.cmd === code && isFor(parameter, message) && isAnswer(data)) {
            const failure = message.isRefusal && new LockRefusal();
            close((failure ? { failure } : { data }) as Outcome<MessageData<Of>>);
          }
        },
        fail: () => close({ failure: new BaseException() }),
        dispose: () => {
          stopWaiting();
          this.pending.delete(request);
        },
      };
      const countBefore = this.messageCount;
      const stopWaiting = startTimeout(timeoutMs, () => {
        request.fail();
        // Who waits for less doesn't count on an answer, and a lock may be busy with what others wait for.
        if (
          timeoutMs >= ANSWER_TIMEOUT_MS &&
          this.messageCount === countBefore &&
          this.pending.size === 0
        ) {
          this.onSilence();
        }
      });
      this.pending.add(request);
      cancelWhen?.then(request.fail);
      send().then(({ failure }) => failure && close({ failure }));
    });
  }
}
