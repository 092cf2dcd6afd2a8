import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';

const FIRST_DELAY_MS = 5000;
const MAX_DELAY_MS = 80_000;

/** Retries an operation after increasing delays, and at once when the network returns. */
export class RetryWithBackoff {
  private delayMs = FIRST_DELAY_MS;
  private cancelScheduled: (() => void) | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly retry: () => unknown,
  ) {
    whenReconnected(store, () => {
      if (this.cancelScheduled) {
        this.retryNow();
      }
    });
  }

  /** Call after a failure. */
  schedule(): void {
    this.cancelScheduled?.();
    this.cancelScheduled = this.store.runAfter(this.delayMs, () => this.retryNow());
    this.delayMs = Math.min(2 * this.delayMs, MAX_DELAY_MS);
  }

  /** Call after a success. */
  reset(): void {
    this.cancelScheduled?.();
    this.cancelScheduled = undefined;
    this.delayMs = FIRST_DELAY_MS;
  }

  private retryNow() {
    this.cancelScheduled?.();
    this.cancelScheduled = undefined;
    this.retry();
  }
}
