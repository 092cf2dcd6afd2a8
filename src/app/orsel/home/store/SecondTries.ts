import type { StoreCore } from '@orsel/framework/StoreCore';

/** Milliseconds until the first one. */
const SOON = 5000;
/** Milliseconds between those of somebody who has waited for long. */
const SELDOM = 80_000;

/** Repeats by itself what has failed, ever more seldom: nobody need know that it could be tried again. */
export class SecondTries {
  private wait = SOON;
  private callOff = () => {};

  constructor(
    private readonly store: StoreCore,
    private readonly tryAgain: () => unknown,
  ) {}

  /** The last try has failed. */
  plan(): void {
    this.callOff();
    this.callOff = this.store.after(this.wait, this.tryAgain);
    this.wait = Math.min(2 * this.wait, SELDOM);
  }

  /** One has succeeded. */
  end(): void {
    this.callOff();
    this.wait = SOON;
  }
}
