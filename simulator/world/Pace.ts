import type { Clock } from './Clock';
import { perWorld } from './perWorld';

type Range = readonly [min: number, max: number];

interface Times {
  /** Latency between the phone and the cloud, in one direction. */
  readonly network: Range;
  /** How long a device takes to run a command. */
  readonly device: Range;
  /** How long a lock takes to join a network. */
  readonly joining: Range;
}

/** In milliseconds. */
const paces = {
  usual: { network: [75, 200], device: [100, 400], joining: [2000, 4000] },
  slow: { network: [500, 1250], device: [800, 1500], joining: [6000, 10_000] },
  /** For tests. A device takes 20 ms, so that its answer arrives after the app's call has returned. */
  atOnce: { network: [0, 0], device: [20, 20], joining: [0, 0] },
} satisfies Record<string, Times>;

export type PaceName = keyof typeof paces;

/**
 * Simulates the response times of clouds and devices. The times vary at random, so responses can arrive in
 * another order than their requests.
 */
export class Pace {
  name: PaceName = 'atOnce';

  constructor(private readonly clock: Clock) {}

  timeFor(kind: keyof Times): number {
    const [min, max] = paces[this.name][kind];
    return Math.round(min + Math.random() * (max - min));
  }

  async wait(kind: keyof Times): Promise<void> {
    const time = this.timeFor(kind);
    if (time > 0) {
      await new Promise<void>((resolve) => this.clock.schedule(time, resolve));
    }
  }
}

export const pace = perWorld(({ clock }) => new Pace(clock));
