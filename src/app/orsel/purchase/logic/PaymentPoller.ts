/** Milliseconds between an answer and the next question. */
const GAP = 5000;
/** Whoever hasn't paid by then has thought better of it. */
const QUESTIONS = 12;

/** Asks what has become of a payment once nobody looks at it any more. */
export class PaymentWatch {
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** `ask` tells whether it is over. One payment is followed at a time. */
  follow(ask: () => Promise<boolean>, questions = QUESTIONS): void {
    this.stop();
    const timer = setTimeout(async () => {
      const isOver = await ask();
      if (!isOver && questions > 1 && this.timer === timer) {
        this.follow(ask, questions - 1);
      }
    }, GAP);
    this.timer = timer;
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
