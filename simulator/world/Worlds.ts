import { createWorld } from './createWorld';
import { type PaceName, pace } from './Pace';
import { seedSampleWorld } from './sampleWorld';
import type { World } from './World';

/** The worlds of one simulator. A world begins when somebody first asks for it. */
export class Worlds {
  private readonly worlds = new Map<string, World>();

  constructor(private readonly pace: PaceName = 'atOnce') {}

  get(id: string): World {
    const present = this.worlds.get(id);
    if (present && !present.ended) {
      return present;
    }
    const world = createWorld(id);
    pace(world).name = this.pace;
    world.events.listen(({ kind, title, text }) => {
      if (kind === 'trouble') {
        console.warn(`[world ${id}] ${title}: ${text}`);
      }
    });
    if (id === 'sample') {
      seedSampleWorld(world);
    }
    // What the browser still keeps of the former world must not reach the new one.
    if (present) {
      world.phone.wipe();
    }
    this.worlds.set(id, world);
    return world;
  }

  endAll() {
    for (const world of this.worlds.values()) {
      world.end();
    }
    this.worlds.clear();
  }
}
