import { redeemTempPassword } from '../../keys/tempPassword';
import { HOUR } from '../../world/Clock';
import { openByPassword } from '../general/atDoor';
import { asGeneralLock } from '../general/generalLocks';
import { hashPassword } from '../general/People';
import type { Lock } from './Lock';
import { openDoor } from './openDoor';
import { isDisabled, type LockUser, unlockModeBits } from './usersAndKeys';

const TEMP_PASSWORD_USER_ID = 255;

export function typePassword(lock: Lock, typed: string): boolean {
  const { world, serial, adminPassword, time } = lock;
  const wallTime = world.clock.now() + time.zone * HOUR + time.offset;
  const generalLock = asGeneralLock(lock);
  // Only applies to the users' own passwords, not to temporary ones.
  const acceptsPasswords = (lock.unlockModes & unlockModeBits.password) !== 0;
  const isPasswordOf = (candidate: LockUser) =>
    generalLock
      ? generalLock.people.getPasswordHash(candidate) === hashPassword(typed)
      : candidate.password === typed;
  const user = lock.users.find(
    (candidate) => acceptsPasswords && isPasswordOf(candidate) && !isDisabled(candidate),
  );
  // Phones generate temporary passwords from these values. `false`: the lock isn't a D1 lock.
  const secrets = generalLock?.people.tempPasswordSecrets ?? [[serial, adminPassword, false]];
  const opens =
    user !== undefined ||
    secrets.some((secret) => redeemTempPassword(lock, secret, typed, wallTime));
  if (user) {
    openDoor(lock, 'PASSWORD_UNLOCK_EVENT', user.id);
  } else if (opens) {
    openDoor(lock, 'TEMP_CODE_UNLOCK_EVENT', TEMP_PASSWORD_USER_ID);
  }
  // `openByPassword` adds its own event to the world.
  if (generalLock && opens) {
    openByPassword(generalLock, user);
  } else {
    const title = `The ${lock.model} lock ${opens ? 'opens' : 'rejects the password'}`;
    world.events.add({ kind: 'world', title });
  }
  return opens;
}
