const MIN_INTERVAL_MS = 1000;

/** A user asks a lock for one thing a second: every press means a task for it. */
export class RateLimiter {
  private last = Number.NEGATIVE_INFINITY;

  constructor(private readonly now = () => performance.now()) {}

  /** Whether the last step was long enough ago; then this is the next one. */
  tryAcquire(): boolean {
    const now = this.now();
    if (now - this.last < MIN_INTERVAL_MS) {
      return false;
    }
    this.last = now;
    return true;
  }
}
