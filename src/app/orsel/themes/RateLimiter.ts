const MIN_INTERVAL_MS = 1000;

/** Allows one request per second, because each request creates a task for the lock. */
export class RateLimiter {
  private last = Number.NEGATIVE_INFINITY;

  constructor(private readonly now = () => performance.now()) {}

  tryAcquire(): boolean {
    const now = this.now();
    if (now - this.last < MIN_INTERVAL_MS) {
      return false;
    }
    this.last = now;
    return true;
  }
}
