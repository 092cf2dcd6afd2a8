import { Clock } from './Clock';
import { EventLog } from './EventLog';

/**
 * One simulated world: a phone, and the people, clouds and devices around it. Its parts
 * (`world.phone`, `world.account(…)`, …) are declared and made by the files in parts/.
 */
export class World {
  readonly clock = new Clock();
  readonly events = new EventLog(this.clock);
  readonly born = this.events.lastId;
  ended = false;
  private readonly endings: (() => void)[] = [];

  constructor(readonly id: string) {}

  /** For parts that hold something open. */
  onEnd(close: () => void) {
    this.endings.push(close);
  }

  end() {
    this.ended = true;
    this.clock.stop();
    for (const close of this.endings.splice(0)) {
      close();
    }
  }
}
