import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { observable, runInAction, when } from 'mobx';
import type { BasePageStore } from './BasePageStore';

interface PollOptions<Answer> {
  /** The signal breaks off a request whose answer nobody waits for any more. */
  ask: (signal: AbortSignal) => Operation<Answer>;
  take: (answer: Answer) => void;
  /** Every failure. Nobody has asked for anything, so it is the screen that shows what can't be had. */
  onFailure?: (failure: BaseException) => void;
  /** Milliseconds between an answer and the next question. */
  gap: number;
  /** One answer is enough: only a failure is followed by another question, or a further `start`. */
  untilAnswered?: boolean;
  /** Another screen may lie above: it hangs on the answer too. */
  isForAllAbove?: boolean;
}

/**
 * A question that is asked again and again. Each waits for the answer to the last one, however slow the
 * cloud is, and none goes out while nobody sees the screen.
 */
export class Poll<Answer> {
  /** Why the last question has found no answer. */
  @observable private accessor failure: string | undefined;

  /** The question under way. */
  private question: Operation<Answer> | undefined;
  /** Somebody wants to know it newer than the question under way can tell. */
  private isWantedAnew = false;
  private stopWaiting: () => void = () => undefined;
  private breakOff: () => void = () => undefined;
  /** The user has asked for it themselves, and is told once when it can't be had. */
  private isAsked = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PollOptions<Answer>,
  ) {}

  /** Why nothing can be heard, for the screen to show. Without a network that is known before any answer. */
  get reason(): string | undefined {
    return this.store.isNetwork ? this.failure : strings('errorMessage.networkError');
  }

  /** For a user who wants to know it now. */
  refresh(): void {
    this.isAsked = true;
    this.start();
  }

  /** Asks at once, or as soon as the question under way is answered. */
  start(): void {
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
    const { store, options } = this;
    this.stopWaiting();
    this.stopWaiting = store.untilUnmount(
      when(
        () => (options.isForAllAbove ? store.appStateActive : store.isSeen),
        () => void this.ask(),
      ),
    );
  }

  private async ask() {
    const { ask, take, onFailure, gap, untilAnswered } = this.options;
    const request = new AbortController();
    const breakOff = this.store.untilUnmount(() => request.abort());
    this.breakOff = breakOff;
    const question = ask(request.signal);
    this.question = question;
    this.isWantedAnew = false;
    const { isAsked } = this;
    this.isAsked = false;
    const { failure } = await question;
    breakOff();
    if (question !== this.question || this.store.hasEnded) {
      return;
    }
    runInAction(() => {
      this.failure = failure?.displayMessage || undefined;
    });
    await this.store.request(question, { take, onFailure, isAsked: false, isShown: !isAsked });
    // What it heard may have been the end.
    if (question !== this.question) {
      return;
    }
    this.question = undefined;
    this.stopWaiting();
    if (this.isWantedAnew) {
      this.askWhenSeen();
    } else if (failure || !untilAnswered) {
      this.stopWaiting = this.store.after(gap, () => this.askWhenSeen());
    }
  }
}
