import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation, Outcome } from '@orsel/foundation/results/Outcome';
import { timeLimit } from '@platform/startTimeout';
import type { LockMessage } from './LockMessage';

export type MessageCode = LockMessage['cmd'];
/** What the lock says in a message of this code. */
export type MessageData<Of extends MessageCode> = Extract<LockMessage, { cmd: Of }>['data'];

export interface QuestionOptions<Data> {
  /** Where the answers name the parameter that they are for. Questions for others need not wait. */
  parameter?: number;
  /** Where an answer tells in another way that it is for something else. */
  isAnswer?: (data: Data) => boolean;
  /** Milliseconds in which the lock answers, if it does. */
  patience?: number;
  /** Once this has ended, no answer is expected any more. */
  giveUp?: Promise<unknown>;
}

/** The lock has answered, but doesn't tell what it was asked for. */
export class LockRefusal extends BaseException {
  override readonly name = 'LockRefusal';
}

interface OpenQuestion {
  hear(message: LockMessage): void;
  end(): void;
  forget(): void;
}

const PATIENCE = 10_000;

const isFor = (parameter: number | undefined, { data }: LockMessage) =>
  parameter === undefined ||
  (typeof data === 'object' && 'paramID' in data && data.paramID === parameter);

/**
 * What the managed lock has been asked and hasn't answered yet. Only its code tells what an answer is for, so
 * a further question of the same code goes out once the former has been answered or given up, whichever screen
 * has asked and whether or not that is still there.
 */
export class LockQuestions {
  private readonly open = new Set<OpenQuestion>();
  private readonly last = new Map<string, Promise<unknown>>();
  /** The messages that have come. */
  private heard = 0;
  /** The links that have ended. */
  private ended = 0;

  /** `onSilence`: nothing at all has come from the lock in the time in which it was to answer. */
  constructor(private readonly onSilence: () => void) {}

  /** Gives the lock's answer to this very command. Its silence is a failure without words. */
  ask<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: QuestionOptions<MessageData<Of>> = {},
  ): Operation<MessageData<Of>> {
    const kind = [code, options.parameter].join(' ');
    const former = this.last.get(kind);
    const { ended } = this;
    const question = (async () => {
      await former;
      // The next link may lead to another lock.
      return ended === this.ended
        ? this.exchange(send, code, options)
        : { failure: new BaseException() };
    })();
    this.last.set(kind, question);
    return question;
  }

  hear(message: LockMessage): void {
    this.heard += 1;
    for (const question of this.open) {
      question.hear(message);
    }
  }

  /** The link has ended: a lock that has lost the phone forgets what it was asked. */
  end(): void {
    this.ended += 1;
    for (const question of this.open) {
      question.end();
    }
  }

  /** Nobody is left who waits. */
  forget(): void {
    for (const question of this.open) {
      question.forget();
    }
  }

  private exchange<Of extends MessageCode>(
    send: () => Operation<unknown>,
    code: Of,
    options: QuestionOptions<MessageData<Of>>,
  ): Operation<MessageData<Of>> {
    const { parameter, isAnswer = () => true, patience = PATIENCE, giveUp } = options;
    return new Promise((resolve) => {
      const close = (outcome: Outcome<MessageData<Of>>) => {
        question.forget();
        resolve(outcome);
      };
      const question: OpenQuestion = {
        hear(message) {
          const data = message.data as MessageData<Of>;
          if (message.cmd === code && isFor(parameter, message) && isAnswer(data)) {
            const failure = message.isRefusal && new LockRefusal();
            close((failure ? { failure } : { data }) as Outcome<MessageData<Of>>);
          }
        },
        end: () => close({ failure: new BaseException() }),
        forget: () => {
          stopWaiting();
          this.open.delete(question);
        },
      };
      const heardBefore = this.heard;
      const stopWaiting = timeLimit(patience, () => {
        question.end();
        // Who waits for less doesn't count on an answer, and a lock may be busy with what others wait for.
        if (patience >= PATIENCE && this.heard === heardBefore && this.open.size === 0) {
          this.onSilence();
        }
      });
      this.open.add(question);
      giveUp?.then(question.end);
      send().then(({ failure }) => failure && close({ failure }));
    });
  }
}
