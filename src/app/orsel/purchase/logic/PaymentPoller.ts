/** Milliseconds between an answer and the next question. */
const POLL_INTERVAL_MS = 5000;
/** Whoever hasn't paid by then has thought better of it. */
const MAX_ATTEMPTS = 12;

/** Asks what has become of a payment once nobody looks at it any more. */
export class PaymentPoller {
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** `ask` tells whether it is over. One payment is followed at a time. */
  start(checkIsOver: () => Promise<boolean>, attemptsLeft = MAX_ATTEMPTS): void {
    this.stop();
    const timer = setTimeout(async () => {
      const isOver = await checkIsOver();
      if (!isOver && attemptsLeft > 1 && this.timer === timer) {
        this.start(checkIsOver, attemptsLeft - 1);
      }
    }, POLL_INTERVAL_MS);
    this.timer = timer;
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
