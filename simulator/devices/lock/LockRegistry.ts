import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { D1Lock } from '../d1/D1Lock';
import { encodeId } from './fields';
import { Hotspot, hasHotspot } from './Hotspot';
import { Lock, type LockOptions } from './Lock';

/** All locks of a world except D1 locks. */
export class LockRegistry {
  /** The lock that the simulated user stands at. Unlike `all`, this can be a D1 lock. */
  current: Lock | D1Lock | undefined;
  all: readonly Lock[] = [];

  constructor(private readonly world: World) {}

  add(options?: LockOptions): Lock {
    const lock = this.create(options);
    this.current = lock;
    return lock;
  }

  /** Creates the lock if it exists only in an account's device list. */
  findOrCreate(serial: string, model?: string): Lock {
    return this.findBySerial(serial) ?? this.create({ serial, model });
  }

  findByModel(model: string): Lock | undefined {
    return this.all.find((lock) => lock.model === model);
  }

  findBySerial(serial: string): Lock | undefined {
    return this.all.find((lock) => lock.serial === serial.toUpperCase());
  }

  /** `lockId`: the first bytes of the encoded serial, in hex. If it is empty, returns the current lock. */
  findByAdvertisedId(lockId: string): Lock | undefined {
    const matches = ({ serial }: Lock) =>
      encodeId(serial).toString('hex').startsWith(lockId.toLowerCase());
    return this.all.find(lockId === '' ? (lock) => lock === this.current : matches);
  }

  private create(options?: LockOptions): Lock {
    const lock = new Lock(this.world, options);
    if (hasHotspot(lock)) {
      lock.hotspot = new Hotspot(lock);
    }
    this.all = [...this.all, lock];
    return lock;
  }
}

export const lockRegistry = perWorld((world) => new LockRegistry(world));
