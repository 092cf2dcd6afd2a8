import type { Clock } from '../world/Clock';

interface Turn {
  readonly work: () => void;
  isDue: boolean;
}

/** A device does what it is told in that order, however long each thing takes. */
export class Turns {
  private readonly waiting: Turn[] = [];

  constructor(private readonly clock: Clock) {}

  take(time: number, work: () => void) {
    const turn = { work, isDue: false };
    this.waiting.push(turn);
    this.clock.after(time, () => {
      turn.isDue = true;
      while (this.waiting[0]?.isDue) {
        this.waiting.shift()?.work();
      }
    });
  }
}
