import type { Clock } from '../world/Clock';

interface QueuedWork {
  readonly work: () => void;
  isDue: boolean;
}

/** A device does what it is told in that order, however long each thing takes. */
export class DelayedQueue {
  private readonly waiting: QueuedWork[] = [];

  constructor(private readonly clock: Clock) {}

  enqueue(time: number, work: () => void) {
    const turn = { work, isDue: false };
    this.waiting.push(turn);
    this.clock.schedule(time, () => {
      turn.isDue = true;
      while (this.waiting[0]?.isDue) {
        this.waiting.shift()?.work();
      }
    });
  }
}
