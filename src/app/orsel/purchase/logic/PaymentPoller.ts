const POLL_INTERVAL_MS = 5000;
/** After a minute without a payment, the user has probably changed their mind. */
const MAX_ATTEMPTS = 12;

/** Polls the status of a payment after its screen has closed. */
export class PaymentPoller {
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** `checkIsOver` resolves to true if no further check is needed. Only one payment is polled at a time. */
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
