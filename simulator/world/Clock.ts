export const HOUR = 60 * 60 * 1000;

interface Timer {
  readonly due: number;
  readonly work: () => void;
  handle: NodeJS.Timeout;
}

/** The clock of one world. It runs in real time, and tests can advance it. */
export class Clock {
  private offset = 0;
  private readonly timers = new Set<Timer>();

  now() {
    return Date.now() + this.offset;
  }

  /** Returns a function that cancels the timer. */
  schedule(ms: number, work: () => void): () => void {
    const timer: Timer = {
      due: this.now() + ms,
      work,
      handle: setTimeout(() => this.run(timer), ms),
    };
    this.timers.add(timer);
    return () => this.cancel(timer);
  }

  /** Moves the clock forward and runs all timers that are due by then, in order. */
  advance(ms: number) {
    const target = this.now() + ms;
    for (let next = this.nextTimer(); next && next.due <= target; next = this.nextTimer()) {
      this.offset += Math.max(0, next.due - this.now());
      this.run(next);
    }
    this.offset += Math.max(0, target - this.now());
    // The other timers now have less real time left.
    for (const timer of this.timers) {
      clearTimeout(timer.handle);
      timer.handle = setTimeout(() => this.run(timer), timer.due - this.now());
    }
  }

  stop() {
    for (const timer of this.timers) {
      this.cancel(timer);
    }
  }

  private nextTimer() {
    return [...this.timers].sort((a, b) => a.due - b.due)[0];
  }

  private run(timer: Timer) {
    this.cancel(timer);
    timer.work();
  }

  private cancel(timer: Timer) {
    clearTimeout(timer.handle);
    this.timers.delete(timer);
  }
}
