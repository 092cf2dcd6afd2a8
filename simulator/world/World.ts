import { Clock } from './Clock';
import { EventLog } from './EventLog';

/**
 * A simulated world: a phone, and the people, clouds and devices around it. The files in parts/ declare and
 * create its members, such as `world.phone` and `world.account(…)`.
 */
export class World {
  readonly clock = new Clock();
  readonly events = new EventLog(this.clock);
  /** Creation time. After a reset it is different, which makes the panel reload. */
  readonly born = this.events.lastId;
  ended = false;
  private readonly cleanups: (() => void)[] = [];

  constructor(readonly id: string) {}

  /** Registers a function that releases resources at the end of the world. */
  onEnd(cleanup: () => void) {
    this.cleanups.push(cleanup);
  }

  end() {
    this.ended = true;
    this.clock.stop();
    for (const cleanup of this.cleanups.splice(0)) {
      cleanup();
    }
  }
}
