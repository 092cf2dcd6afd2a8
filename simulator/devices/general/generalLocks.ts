import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { lockModels } from '../../sample/lockModels';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { Lock } from '../lock/Lock';
import { lockRegistry } from '../lock/LockRegistry';
import { GeneralLock } from './GeneralLock';

const generalLocks = perWorld(() => new Map<Lock, GeneralLock>());

/**
 * Returns the cloud's data of a lock. Only the first call uses `row`, the lock's entry in its users' device
 * lists.
 */
export function getGeneralLock(lock: Lock, row?: DeviceRow): GeneralLock {
  const locks = generalLocks(lock.world);
  const generalLock = locks.get(lock) ?? new GeneralLock(lock, row);
  locks.set(lock, generalLock);
  return generalLock;
}

export function asGeneralLock(lock: Lock): GeneralLock | undefined {
  const modelInfo = lockModels.find(({ model }) => model === lock.model);
  return modelInfo?.family === 'General' ? getGeneralLock(lock) : undefined;
}

export const allGeneralLocks = (world: World): readonly GeneralLock[] =>
  lockRegistry(world).all.flatMap((lock) => asGeneralLock(lock) ?? []);
