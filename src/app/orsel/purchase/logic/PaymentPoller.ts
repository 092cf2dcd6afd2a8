const POLL_INTERVAL_MS = 5000;
/** After a minute without a payment, the user has probably changed their mind. */
const MAX_ATTEMPTS = 12;

/** Polls the status of a payment after its screen has closed. */
export class PaymentPoller {
  private timer: ReturnType<typeof setTimeout> | undefined;

  /**
   * `hasFinalStatus` fetches the status, and resolves to true if it won't change any more. Only one payment
   * is polled at a time.
   */
  start(hasFinalStatus: () => Promise<boolean>, attemptsLeft = MAX_ATTEMPTS): void {
    this.stop();
    const timer = setTimeout(async () => {
      const isFinal = await hasFinalStatus();
      if (!isFinal && attemptsLeft > 1 && this.timer === timer) {
        this.start(hasFinalStatus, attemptsLeft - 1);
      }
    }, POLL_INTERVAL_MS);
    this.timer = timer;
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
