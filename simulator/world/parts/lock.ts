import type { Lock, LockOptions } from '../../devices/lock/Lock';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { worldPart } from '../WorldPart';

declare module '../World' {
  interface World {
    /** Adds a lock. The simulated user then stands at this lock. */
    lock(options?: LockOptions): Lock;
  }
}

export const lock = worldPart('lock', (world) => (options) => lockRegistry(world).add(options));
