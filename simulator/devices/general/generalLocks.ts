import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { lockModels } from '../../sample/lockModels';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import type { Lock } from '../lock/Lock';
import { lockRegistry } from '../lock/LockRegistry';
import { GeneralLock } from './GeneralLock';

const known = perWorld(() => new Map<Lock, GeneralLock>());

/** The lock as the General-lock cloud has it. `row`: that of its owners' lists, if it has one. */
export function getGeneralLock(lock: Lock, row?: DeviceRow): GeneralLock {
  const locks = known(lock.world);
  const general = locks.get(lock) ?? new GeneralLock(lock, row);
  locks.set(lock, general);
  return general;
}

/** Nothing for locks of the other families. */
export function asGeneralLock(lock: Lock): GeneralLock | undefined {
  const about = lockModels.find(({ model }) => model === lock.model);
  return about?.interface === 'General' ? getGeneralLock(lock) : undefined;
}

export const allGeneralLocks = (world: World): readonly GeneralLock[] =>
  lockRegistry(world).all.flatMap((lock) => asGeneralLock(lock) ?? []);
