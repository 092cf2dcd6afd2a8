import type { Lock, LockOptions } from '../../devices/lock/Lock';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { worldPart } from '../WorldPart';

declare module '../World' {
  interface World {
    /** Puts a lock into the world. The person with the phone stands at the latest one. */
    lock(options?: LockOptions): Lock;
  }
}

export const lock = worldPart('lock', (world) => (options) => lockRegistry(world).add(options));
