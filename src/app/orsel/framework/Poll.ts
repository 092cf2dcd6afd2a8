import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { runInAction, when } from 'mobx';
import type { BasePageStore } from './BasePageStore';

interface PollOptions<Answer> {
  /** The signal breaks off a request whose answer nobody waits for any more. */
  ask: (signal: AbortSignal) => Operation<Answer>;
  take: (answer: Answer) => void;
  /** Every failure; the user hears only of the first of a kind. */
  onFailure?: (failure: BaseException) => void;
  /** Whether the screen itself shows a failure, so that no toast has to. */
  isShown?: () => boolean;
  /** Milliseconds between an answer and the next question. */
  gap: number;
  /** One answer is enough: only a failure is followed by another question, or a further `start`. */
  untilAnswered?: boolean;
}

/**
 * A question that is asked again and again. Each waits for the answer to the last one, however slow the
 * cloud is, and none goes out while nobody sees the screen.
 */
export class Poll<Answer> {
  /** The question under way. */
  private question: Operation<Answer> | undefined;
  /** Somebody wants to know it newer than the question under way can tell. */
  private isWantedAnew = false;
  private stopWaiting: () => void = () => undefined;
  private breakOff: () => void = () => undefined;
  private told: BaseException | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PollOptions<Answer>,
  ) {}

  /** Asks at once, or as soon as the question under way is answered. A lasting failure is told again. */
  start(): void {
    this.told = undefined;
    if (this.question) {
      this.isWantedAnew = true;
    } else {
      this.askWhenSeen();
    }
  }

  /** The answer to a question under way is void. */
  stop(): void {
    this.question = undefined;
    this.breakOff();
    this.stopWaiting();
  }

  private askWhenSeen() {
    this.stopWaiting();
    this.stopWaiting = this.store.untilUnmount(
      when(
        () => this.store.isSeen,
        () => void this.ask(),
      ),
    );
  }

  private async ask() {
    const { ask, gap, untilAnswered } = this.options;
    const request = new AbortController();
    const breakOff = this.store.untilUnmount(() => request.abort());
    this.breakOff = breakOff;
    const question = ask(request.signal);
    this.question = question;
    this.isWantedAnew = false;
    const { failure } = await question;
    breakOff();
    if (question !== this.question || this.store.hasEnded) {
      return;
    }
    await this.hear(question, failure);
    // What it heard may have been the end.
    if (question !== this.question) {
      return;
    }
    this.question = undefined;
    if (this.isWantedAnew) {
      this.askWhenSeen();
    } else if (failure || !untilAnswered) {
      this.stopWaiting = this.store.after(gap, () => this.askWhenSeen());
    }
  }

  private async hear(question: Operation<Answer>, failure: BaseException | undefined) {
    const { take, onFailure, isShown } = this.options;
    const { told } = this;
    this.told = failure;
    if (failure && told && told.code === failure.code) {
      runInAction(() => onFailure?.(failure));
    } else {
      await this.store.request(question, take, onFailure, { isShown: isShown?.() });
    }
  }
}
