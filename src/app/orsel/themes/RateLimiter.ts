const PAUSE = 1000;

/** A user asks a lock for one thing a second: every press means a task for it. */
export class Pace {
  private last = Number.NEGATIVE_INFINITY;

  constructor(private readonly now = () => performance.now()) {}

  /** Whether the last step was long enough ago; then this is the next one. */
  takeStep(): boolean {
    const now = this.now();
    if (now - this.last < PAUSE) {
      return false;
    }
    this.last = now;
    return true;
  }
}
