import { accounts } from '../cloud/accounts/Accounts';
import type { D1Lock } from '../devices/d1/D1Lock';
import { d1Locks } from '../devices/d1/d1Locks';
import type { GeneralLock } from '../devices/general/GeneralLock';
import { asGeneralLock } from '../devices/general/generalLocks';
import type { Lock } from '../devices/lock/Lock';
import { lockRegistry } from '../devices/lock/LockRegistry';
import type { World } from '../world/World';

export type AnyLock = Lock | D1Lock;

export const allLocks = (world: World): readonly AnyLock[] => [
  ...lockRegistry(world).all,
  ...d1Locks(world).values(),
];

/** The lock that the simulated user stands at. */
export const currentLock = (world: World): AnyLock | undefined => lockRegistry(world).current;

/** Undefined if the current lock is a D1 lock, because these don't store users. */
export const currentLockWithUsers = (world: World): Lock | undefined =>
  lockRegistry(world).all.find((lock) => lock === currentLock(world));

export function currentTolvinLock(world: World): Lock | undefined {
  const lock = currentLockWithUsers(world);
  return lock && !asGeneralLock(lock) ? lock : undefined;
}

export function currentGeneralLock(world: World): GeneralLock | undefined {
  const lock = currentLockWithUsers(world);
  return lock && asGeneralLock(lock);
}

/** For example "Front door (Z3R)". */
export function lockLabel({ world, serial, model }: AnyLock): string {
  const [owner] = accounts(world).findByDevice(serial);
  const card = owner?.cardRows().find(({ sn }) => sn === serial);
  return `${card?.nickname ?? 'New lock'} (${model})`;
}
