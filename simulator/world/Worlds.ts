import { createWorld } from './createWorld';
import { type PaceName, pace } from './Pace';
import { seedSampleWorld } from './sampleWorld';
import type { World } from './World';

/** All worlds of a simulator. */
export class Worlds {
  private readonly worlds = new Map<string, World>();

  constructor(private readonly paceName: PaceName = 'atOnce') {}

  get(id: string): World {
    const existing = this.worlds.get(id);
    if (existing && !existing.ended) {
      return existing;
    }
    const world = createWorld(id);
    pace(world).name = this.paceName;
    world.events.listen(({ kind, title, text }) => {
      if (kind === 'trouble') {
        console.warn(`[world ${id}] ${title}: ${text}`);
      }
    });
    if (id === 'sample') {
      seedSampleWorld(world);
    }
    // After a reset, the browser still has the app's old data, which the app must delete.
    if (existing) {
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
