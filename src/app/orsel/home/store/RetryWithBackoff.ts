import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';

/** Milliseconds until the first one. */
const FIRST_DELAY_MS = 5000;
/** Milliseconds between those of somebody who has waited for long. */
const MAX_DELAY_MS = 80_000;

/**
 * Repeats by itself what has failed, ever more seldom, and at once when the network is back: nobody need know
 * that it could be tried again.
 */
export class RetryWithBackoff {
  private delayMs = FIRST_DELAY_MS;
  private cancel: (() => void) | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly retry: () => unknown,
  ) {
    whenReconnected(store, () => {
      if (this.cancel) {
        this.retryNow();
      }
    });
  }

  /** The last try has failed. */
  schedule(): void {
    this.cancel?.();
    this.cancel = this.store.runAfter(this.delayMs, () => this.retryNow());
    this.delayMs = Math.min(2 * this.delayMs, MAX_DELAY_MS);
  }

  /** One has succeeded. */
  reset(): void {
    this.cancel?.();
    this.cancel = undefined;
    this.delayMs = FIRST_DELAY_MS;
  }

  private retryNow() {
    this.cancel?.();
    this.cancel = undefined;
    this.retry();
  }
}
