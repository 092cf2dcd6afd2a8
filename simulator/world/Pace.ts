import type { Clock } from './Clock';
import { perWorld } from './perWorld';

type Range = readonly [min: number, max: number];

interface Times {
  /** Latency between the phone and the cloud, in one direction. */
  readonly way: Range;
  /** How long a device takes to run a command. */
  readonly device: Range;
  /** How long a lock takes to join a network. */
  readonly joining: Range;
}

/** In milliseconds. */
const paces = {
  /** A normal home network. */
  usual: { way: [75, 200], device: [100, 400], joining: [2000, 4000] },
  slow: { way: [500, 1250], device: [800, 1500], joining: [6000, 10_000] },
  /** For tests. */
  atOnce: { way: [0, 0], device: [20, 20], joining: [0, 0] },
} satisfies Record<string, Times>;

export type PaceName = keyof typeof paces;

/**
 * Simulates response times. They vary at random, so responses can arrive in another order than their
 * requests.
 */
export class Pace {
  name: PaceName = 'atOnce';

  constructor(private readonly clock: Clock) {}

  timeFor(what: keyof Times): number {
    const [min, max] = paces[this.name][what];
    return Math.round(min + Math.random() * (max - min));
  }

  async wait(what: keyof Times): Promise<void> {
    const time = this.timeFor(what);
    if (time > 0) {
      await new Promise<void>((resolve) => this.clock.schedule(time, resolve));
    }
  }
}

export const pace = perWorld(({ clock }) => new Pace(clock));
