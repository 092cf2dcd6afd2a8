import type { Clock } from './Clock';
import { perWorld } from './perWorld';

type Range = readonly [least: number, most: number];

interface Times {
  /** Between the phone and the cloud, there or back. */
  readonly way: Range;
  /** Until a device has done what the phone asks of it. */
  readonly device: Range;
  /** Until a lock has joined a network. */
  readonly joining: Range;
}

/** In milliseconds. */
const paces = {
  /** As at home. */
  usual: { way: [75, 200], device: [100, 400], joining: [2000, 4000] },
  slow: { way: [500, 1250], device: [800, 1500], joining: [6000, 10_000] },
  /** For tests. */
  atOnce: { way: [0, 0], device: [20, 20], joining: [0, 0] },
} satisfies Record<string, Times>;

export type PaceName = keyof typeof paces;

/** How long everything around the app takes: now more, now less, so that answers overtake each other. */
export class Pace {
  name: PaceName = 'atOnce';

  constructor(private readonly clock: Clock) {}

  timeFor(what: keyof Times): number {
    const [least, most] = paces[this.name][what];
    return Math.round(least + Math.random() * (most - least));
  }

  async wait(what: keyof Times): Promise<void> {
    const time = this.timeFor(what);
    if (time > 0) {
      await new Promise<void>((go) => this.clock.schedule(time, go));
    }
  }
}

export const pace = perWorld(({ clock }) => new Pace(clock));
