import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { observable, runInAction, when } from 'mobx';
import type { BasePageStore } from './BasePageStore';

interface PollOptions<Answer> {
  /** The signal breaks off a request whose answer nobody waits for any more. */
  fetch: (signal: AbortSignal) => Operation<Answer>;
  onSuccess: (answer: Answer) => void;
  /** Every failure. Nobody has asked for anything, so it is the screen that shows what can't be had. */
  onFailure?: (failure: BaseException) => void;
  /** Milliseconds between an answer and the next question. */
  intervalMs: number;
  /** One answer is enough: only a failure is followed by another question, or a further `start`. */
  shouldStopOnSuccess?: boolean;
  /** Another screen may lie above: it hangs on the answer too. */
  shouldRunWhenCovered?: boolean;
}

/**
 * A question that is asked again and again. Each waits for the answer to the last one, however slow the
 * cloud is, and none goes out while nobody sees the screen.
 */
export class Poll<Answer> {
  /** Why the last question has found no answer. */
  @observable private accessor failureMessage: string | undefined;

  /** The question under way. */
  private pendingRequest: Operation<Answer> | undefined;
  /** Somebody wants to know it newer than the question under way can tell. */
  private needsRefresh = false;
  private cancelNext: () => void = () => undefined;
  private abort: () => void = () => undefined;
  /** The user has asked for it themselves, and is told once when it can't be had. */
  private isUserInitiated = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PollOptions<Answer>,
  ) {}

  /** Why nothing can be heard, for the screen to show. Without a network that is known before any answer. */
  get errorMessage(): string | undefined {
    return this.store.isNetwork ? this.failureMessage : strings('errorMessage.networkError');
  }

  /** For a user who wants to know it now. */
  refresh(): void {
    this.isUserInitiated = true;
    this.start();
  }

  /** Asks at once, or as soon as the question under way is answered. */
  start(): void {
    if (this.pendingRequest) {
      this.needsRefresh = true;
    } else {
      this.fetchWhenVisible();
    }
  }

  /** The answer to a question under way is void. */
  stop(): void {
    this.pendingRequest = undefined;
    this.abort();
    this.cancelNext();
  }

  private fetchWhenVisible() {
    const { store, options } = this;
    this.cancelNext();
    this.cancelNext = store.untilUnmount(
      when(
        () => (options.shouldRunWhenCovered ? store.appStateActive : store.isVisible),
        () => void this.fetchOnce(),
      ),
    );
  }

  private async fetchOnce() {
    const { fetch, onSuccess, onFailure, intervalMs, shouldStopOnSuccess } = this.options;
    const controller = new AbortController();
    const abort = this.store.untilUnmount(() => controller.abort());
    this.abort = abort;
    const request = fetch(controller.signal);
    this.pendingRequest = request;
    this.needsRefresh = false;
    const { isUserInitiated } = this;
    this.isUserInitiated = false;
    const { failure } = await request;
    abort();
    if (request !== this.pendingRequest || this.store.isUnmounted) {
      return;
    }
    runInAction(() => {
      this.failureMessage = failure?.displayMessage || undefined;
    });
    await this.store.request(request, {
      onSuccess,
      onFailure,
      isUserInitiated: false,
      shouldSkipToast: !isUserInitiated,
    });
    // What it heard may have been the end.
    if (request !== this.pendingRequest) {
      return;
    }
    this.pendingRequest = undefined;
    this.cancelNext();
    if (this.needsRefresh) {
      this.fetchWhenVisible();
    } else if (failure || !shouldStopOnSuccess) {
      this.cancelNext = this.store.runAfter(intervalMs, () => this.fetchWhenVisible());
    }
  }
}
