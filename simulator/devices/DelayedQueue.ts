import type { Clock } from '../world/Clock';

interface QueuedWork {
  readonly work: () => void;
  isDue: boolean;
}

/** Runs work in the order it was queued, even if a later item has a shorter delay. */
export class DelayedQueue {
  private readonly queue: QueuedWork[] = [];

  constructor(private readonly clock: Clock) {}

  enqueue(delayMs: number, work: () => void) {
    const item = { work, isDue: false };
    this.queue.push(item);
    this.clock.schedule(delayMs, () => {
      item.isDue = true;
      while (this.queue[0]?.isDue) {
        this.queue.shift()?.work();
      }
    });
  }
}
