import { ringAtDoor } from '../../cloud/locks/ringAtDoor';
import type { Visit } from '../../cloud/Visits';
import { moveDoor, ring } from '../../devices/general/atDoor';
import { unlockWithCard, unlockWithFinger } from '../../devices/lock/atDoor';
import { nameIn } from '../../devices/lock/fields';
import { locksAround } from '../../devices/lock/LockRegistry';
import { typePassword } from '../../devices/lock/typePassword';
import { actionOn } from '../Action';
import {
  type AnyLock,
  allLocks,
  generalAtHand,
  keypadAtHand,
  lockAtHand,
  managedAtHand,
  nameOf,
} from '../currentLock';

const group = 'At the door';

/** Some locks want a user's own password from the app, others the management password. */
function passwordsAt(lock: AnyLock): string {
  if ('users' in lock) {
    const own = lock.users.map(({ name, password }) => password && `${nameIn(name)} ${password}`);
    const all = [...own, lock.adminPassword && `management ${lock.adminPassword}`].filter(Boolean);
    return all.length > 0 ? `Passwords: ${all.join(', ')}` : 'No passwords yet';
  }
  return lock.keys ? `Password: ${lock.keys.unlockPwd}` : '';
}

export const doorActions = [
  actionOn(lockAtHand, {
    name: 'standAtLock',
    title: 'You stand at',
    group,
    fields: {
      lock: {
        value: ({ serial }) => serial,
        choices: ({ world }) =>
          Object.fromEntries(allLocks(world).map((lock) => [lock.serial, nameOf(lock)])),
      },
    },
    note: passwordsAt,
    run({ world }, { lock }) {
      locksAround(world).atHand = allLocks(world).find(({ serial }) => serial === lock);
    },
  }),

  actionOn(lockAtHand, {
    name: 'ring',
    title: 'Bell',
    group,
    fields: {
      way: {
        value: 'plain',
        choices: { plain: 'Ring', photo: 'Photo', unpaid: 'Photo, no call time', video: 'Video' },
      },
    },
    run({ world, serial }, { way }) {
      const visit = ringAtDoor(world, serial, way as Visit['way']);
      const home = generalAtHand(world);
      if (visit && home) {
        ring(home);
      }
      return { tid: visit?.tid };
    },
  }),

  actionOn(lockAtHand, {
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

  actionOn(keypadAtHand, {
    name: 'useFinger',
    title: 'Put a finger on the lock',
    group,
    run: (lock) => unlockWithFinger(lock),
  }),

  actionOn(managedAtHand, {
    name: 'useCard',
    title: 'Hold a card to the lock',
    group,
    run: (lock) => unlockWithCard(lock),
  }),

  actionOn(generalAtHand, {
    name: 'moveDoor',
    title: 'Door',
    group,
    fields: { door: { value: 'open', choices: { open: 'Open', closed: 'Close' } } },
    run: (home, { door }) => moveDoor(home, door === 'open'),
  }),
];
