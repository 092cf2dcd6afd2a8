import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { D1Lock } from '../d1/D1Lock';
import { encodeId } from './fields';
import { Hotspot, hasHotspot } from './Hotspot';
import { Lock, type LockOptions } from './Lock';

/** The locks of a world but for those of the D1 family. */
export class LockRegistry {
  /** Where the person with the phone stands. */
  current: Lock | D1Lock | undefined;
  all: readonly Lock[] = [];

  constructor(private readonly world: World) {}

  /** A new lock is at hand at once. */
  add(options?: LockOptions): Lock {
    const lock = this.create(options);
    this.current = lock;
    return lock;
  }

  /** For the cloud, which knows locks at which nobody has stood yet. */
  findOrCreate(serial: string, model?: string): Lock {
    return this.findBySerial(serial) ?? this.create({ serial, model });
  }

  findByModel(model: string): Lock | undefined {
    return this.all.find((lock) => lock.model === model);
  }

  findBySerial(serial: string): Lock | undefined {
    return this.all.find((lock) => lock.serial === serial.toUpperCase());
  }

  /** The phone may call a lock by the first six bytes of its serial, as they travel. */
  findByAdvertisedId(lockId: string): Lock | undefined {
    const fits = ({ serial }: Lock) =>
      encodeId(serial).toString('hex').startsWith(lockId.toLowerCase());
    return this.all.find(lockId === '' ? (lock) => lock === this.current : fits);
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
