export const HOUR = 60 * 60 * 1000;

interface Timer {
  readonly due: number;
  readonly work: () => void;
  handle: NodeJS.Timeout;
}

/** The time of one world. It runs by itself; a test may put it forward. */
export class Clock {
  private offset = 0;
  private readonly timers = new Set<Timer>();

  now() {
    return Date.now() + this.offset;
  }

  /** Gives back the function that calls the work off. */
  schedule(ms: number, work: () => void): () => void {
    const timer: Timer = {
      due: this.now() + ms,
      work,
      handle: setTimeout(() => this.run(timer), ms),
    };
    this.timers.add(timer);
    return () => this.drop(timer);
  }

  /** Puts the clock forward and does on the way, in its order, all that falls due. */
  advance(ms: number) {
    const target = this.now() + ms;
    for (let next = this.earliest(); next && next.due <= target; next = this.earliest()) {
      this.offset += Math.max(0, next.due - this.now());
      this.run(next);
    }
    this.offset += Math.max(0, target - this.now());
    for (const timer of this.timers) {
      clearTimeout(timer.handle);
      timer.handle = setTimeout(() => this.run(timer), timer.due - this.now());
    }
  }

  stop() {
    for (const timer of this.timers) {
      this.drop(timer);
    }
  }

  private earliest() {
    return [...this.timers].sort((a, b) => a.due - b.due)[0];
  }

  private run(timer: Timer) {
    this.drop(timer);
    timer.work();
  }

  private drop(timer: Timer) {
    clearTimeout(timer.handle);
    this.timers.delete(timer);
  }
}
