import { ringAtDoor } from '../../cloud/locks/ringAtDoor';
import type { Visit } from '../../cloud/Visits';
import { captureVisitor, moveDoor } from '../../devices/general/atDoor';
import { unlockWithCard, unlockWithFinger } from '../../devices/lock/atDoor';
import { decodeName } from '../../devices/lock/fields';
import { lockRegistry } from '../../devices/lock/LockRegistry';
import { typePassword } from '../../devices/lock/typePassword';
import { actionOn } from '../Action';
import {
  type AnyLock,
  allLocks,
  currentGeneralLock,
  currentLock,
  currentLockWithUsers,
  currentTolvinLock,
  lockLabel,
} from '../currentLock';

const group = 'At the door';

function listPasswords(lock: AnyLock): string {
  if ('users' in lock) {
    const userPasswords = lock.users.map(
      ({ name, password }) => password && `${decodeName(name)} ${password}`,
    );
    const passwords = [
      ...userPasswords,
      lock.adminPassword && `management ${lock.adminPassword}`,
    ].filter(Boolean);
    return passwords.length > 0 ? `Passwords: ${passwords.join(', ')}` : 'No passwords yet';
  }
  // D1 locks store only one password, for remote unlocking.
  return lock.keys ? `Password: ${lock.keys.unlockPwd}` : '';
}

export const doorActions = [
  actionOn(currentLock, {
    name: 'standAtLock',
    title: 'Lock',
    group,
    fields: {
      lock: {
        value: ({ serial }) => serial,
        choices: ({ world }) =>
          Object.fromEntries(allLocks(world).map((lock) => [lock.serial, lockLabel(lock)])),
      },
    },
    note: listPasswords,
    run({ world }, { lock }) {
      lockRegistry(world).current = allLocks(world).find(({ serial }) => serial === lock);
    },
  }),

  actionOn(currentLock, {
    name: 'ring',
    title: 'Doorbell',
    group,
    fields: {
      ringType: {
        value: 'plain',
        choices: {
          plain: 'Ring',
          photo: 'Picture (camera error)',
          unpaid: 'Picture (no video minutes left)',
          video: 'Video call',
        },
      },
    },
    run({ world, serial }, { ringType }) {
      const visit = ringAtDoor(world, serial, ringType as Visit['ringType']);
      const generalLock = currentGeneralLock(world);
      if (visit && generalLock) {
        captureVisitor(generalLock);
      }
      return { tid: visit?.tid };
    },
  }),

  actionOn(currentLock, {
    name: 'typePassword',
    title: 'Password',
    group,
    fields: { password: { value: '' } },
    run(lock, { password }) {
      const typed = password.replace(/\s/g, '');
      const opens = 'typePassword' in lock ? lock.typePassword(typed) : typePassword(lock, typed);
      return { opens };
    },
  }),

  actionOn(currentLockWithUsers, {
    name: 'useFinger',
    title: 'Use a fingerprint',
    group,
    run: (lock) => unlockWithFinger(lock),
  }),

  actionOn(currentTolvinLock, {
    name: 'useCard',
    title: 'Use a key card',
    group,
    run: (lock) => unlockWithCard(lock),
  }),

  actionOn(currentGeneralLock, {
    name: 'moveDoor',
    title: 'Door',
    group,
    fields: { door: { value: 'open', choices: { open: 'Open', closed: 'Close' } } },
    run: (generalLock, { door }) => moveDoor(generalLock, door === 'open'),
  }),
];
