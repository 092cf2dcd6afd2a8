import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { whenReconnected } from '@orsel/framework/whenReconnected';

/** Milliseconds until the first one. */
const SOON = 5000;
/** Milliseconds between those of somebody who has waited for long. */
const SELDOM = 80_000;

/**
 * Repeats by itself what has failed, ever more seldom, and at once when the network is back: nobody need know
 * that it could be tried again.
 */
export class SecondTries {
  private wait = SOON;
  private callOff: (() => void) | undefined;

  constructor(
    private readonly store: BasePageStore,
    private readonly tryAgain: () => unknown,
  ) {
    whenReconnected(store, () => {
      if (this.callOff) {
        this.begin();
      }
    });
  }

  /** The last try has failed. */
  plan(): void {
    this.callOff?.();
    this.callOff = this.store.after(this.wait, () => this.begin());
    this.wait = Math.min(2 * this.wait, SELDOM);
  }

  /** One has succeeded. */
  end(): void {
    this.callOff?.();
    this.callOff = undefined;
    this.wait = SOON;
  }

  private begin() {
    this.callOff?.();
    this.callOff = undefined;
    this.tryAgain();
  }
}
