import { accounts } from '../cloud/accounts/Accounts';
import type { D1Lock } from '../devices/d1/D1Lock';
import { d1Locks } from '../devices/d1/d1Locks';
import type { GeneralLock } from '../devices/general/GeneralLock';
import { ifGeneral } from '../devices/general/generalLocks';
import type { Lock } from '../devices/lock/Lock';
import { locksAround } from '../devices/lock/LockRegistry';
import type { World } from '../world/World';

export type AnyLock = Lock | D1Lock;

export const allLocks = (world: World): readonly AnyLock[] => [
  ...locksAround(world).all,
  ...d1Locks(world).values(),
];

/** The lock at which the person with the phone stands. */
export const lockAtHand = (world: World): AnyLock | undefined => locksAround(world).atHand;

/** The same, if it keeps users and keys itself, and if it is of the General family. */
export const keypadAtHand = (world: World): Lock | undefined =>
  locksAround(world).all.find((lock) => lock === lockAtHand(world));

/** A lock that the phone manages at the door. */
export function managedAtHand(world: World): Lock | undefined {
  const lock = keypadAtHand(world);
  return lock && !ifGeneral(lock) ? lock : undefined;
}

export function generalAtHand(world: World): GeneralLock | undefined {
  const lock = keypadAtHand(world);
  return lock && ifGeneral(lock);
}

/** As the app shows it: "Front door (Z3R)". */
export function nameOf({ world, serial, model }: AnyLock): string {
  const [owner] = accounts(world).ownersOf(serial);
  const row = owner?.cardRows().find(({ sn }) => sn === serial);
  return `${row?.nickname ?? 'New lock'} (${model})`;
}
