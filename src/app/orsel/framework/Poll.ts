import type { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { strings } from '@orsel/i18n/strings';
import { observable, runInAction, when } from 'mobx';
import type { BasePageStore } from './BasePageStore';

interface PollOptions<Data> {
  fetch: (signal: AbortSignal) => Operation<Data>;
  onSuccess: (data: Data) => void;
  /** No toast is shown, except after `refresh`, so the screen has to show that the data is missing. */
  onFailure?: (failure: BaseException) => void;
  /** Milliseconds between a response and the next request. */
  intervalMs: number;
  shouldStopOnSuccess?: boolean;
  shouldRunWhenCovered?: boolean;
}

/** Repeats a request while the screen is visible. Waits for each response before sending the next request. */
export class Poll<Data> {
  @observable private accessor failureMessage: string | undefined;

  private pendingRequest: Operation<Data> | undefined;
  private needsRefresh = false;
  private cancelNext: () => void = () => undefined;
  private abort: () => void = () => undefined;
  private isUserInitiated = false;

  constructor(
    private readonly store: BasePageStore,
    private readonly options: PollOptions<Data>,
  ) {}

  get errorMessage(): string | undefined {
    return this.store.isNetwork ? this.failureMessage : strings('errorMessage.networkError');
  }

  /** For pull to refresh and retry buttons. */
  refresh(): void {
    this.isUserInitiated = true;
    this.start();
  }

  /** Sends a request now, or as soon as the pending one has finished. */
  start(): void {
    if (this.pendingRequest) {
      this.needsRefresh = true;
    } else {
      this.fetchWhenVisible();
    }
  }

  stop(): void {
    this.pendingRequest = undefined;
    this.abort();
    this.cancelNext();
  }

  private fetchWhenVisible() {
    const { store, options } = this;
    this.cancelNext();
    this.cancelNext = store.addCleanup(
      when(
        () => (options.shouldRunWhenCovered ? store.appStateActive : store.isVisible),
        () => void this.fetchOnce(),
      ),
    );
  }

  private async fetchOnce() {
    const { fetch, onSuccess, onFailure, intervalMs, shouldStopOnSuccess } = this.options;
    const controller = new AbortController();
    const abort = this.store.addCleanup(() => controller.abort());
    this.abort = abort;
    const request = fetch(controller.signal);
    this.pendingRequest = request;
    this.needsRefresh = false;
    const { isUserInitiated } = this;
    this.isUserInitiated = false;
    const { failure } = await request;
    // The request has finished, so this only removes the cleanup from the store.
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
      isBackground: true,
      shouldSkipToast: !isUserInitiated,
    });
    // `onSuccess` may have stopped the poll.
    if (request !== this.pendingRequest) {
      return;
    }
    this.pendingRequest = undefined;
    // The `when` has already run, so this only removes its cleanup from the store.
    this.cancelNext();
    if (this.needsRefresh) {
      this.fetchWhenVisible();
    } else if (failure || !shouldStopOnSuccess) {
      this.cancelNext = this.store.runAfter(intervalMs, () => this.fetchWhenVisible());
    }
  }
}
