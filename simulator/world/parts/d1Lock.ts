import { saveKeysOf } from '../../cloud/d1Keys';
import { D1Lock, type D1LockOptions } from '../../devices/d1/D1Lock';
import { d1Locks } from '../../devices/d1/d1Locks';
import { worldPart } from '../WorldPart';

declare module '../World' {
  interface World {
    /** Adds a D1 lock. */
    d1Lock(options?: D1LockOptions): D1Lock;
  }
}

export const d1Lock = worldPart('d1Lock', (world) => (options) => {
  const lock = new D1Lock(world, options);
  // A factory-new lock has no keys yet.
  if (lock.keys) {
    saveKeysOf(world, lock.serial, lock.keys);
  }
  d1Locks(world).set(lock.serial, lock);
  return lock;
});
