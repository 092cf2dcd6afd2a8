import { JPushType } from '@orsel/cloud/push/JPushType';
import { toKeyLogEvent } from '../../devices/lock/commands/keys';
import { decodeName } from '../../devices/lock/fields';
import type { Lock } from '../../devices/lock/Lock';
import { flags, type LockKey, type LockUser } from '../../devices/lock/usersAndKeys';
import { translations } from '../../sample/translations';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import { accounts } from '../accounts/Accounts';
import { pickTranslation } from '../pickTranslation';

/** Switches a user or a key of a lock on or off, once the lock has fetched it. */
interface AccessChange {
  readonly subject: LockUser | LockKey;
  readonly enable: boolean;
  /** The account that gave it. */
  readonly operatorId: number;
}

/** What locks have not fetched yet. */
const pendingChanges = perWorld(() => new Map<Lock, readonly AccessChange[]>());

const pendingChangesFor = (lock: Lock) => pendingChanges(lock.world).get(lock) ?? [];

/** A new order replaces the one before it. */
export function queueAccessChange(lock: Lock, one: AccessChange) {
  cancelAccessChange(lock, one.subject);
  pendingChanges(lock.world).set(lock, [...pendingChangesFor(lock), one]);
}

export function cancelAccessChange(lock: Lock, subject: AccessChange['subject']) {
  const left = pendingChangesFor(lock).filter((one) => one.subject !== subject);
  pendingChanges(lock.world).set(lock, left);
}

/** The state of a user or a key, as the app's lists have it. */
export function getAccessState(lock: Lock, subject: AccessChange['subject']) {
  const pending = pendingChangesFor(lock).find((one) => one.subject === subject);
  return {
    status: subject.flags & flags.forbidden ? 1 : 0,
    operatingStatus: pending ? (pending.enable ? 1 : 2) : 0,
    operatorId: pending?.operatorId ?? 0,
  };
}

export function setSuspended(subject: AccessChange['subject'], isOff: boolean) {
  subject.flags = isOff ? subject.flags | flags.forbidden : subject.flags & ~flags.forbidden;
}

/** The lock calls the cloud, as it does every two hours. Gives the number of orders. */
export function applyAccessChanges(lock: Lock): number {
  const changes = pendingChangesFor(lock);
  pendingChanges(lock.world).delete(lock);
  for (const { subject, enable } of changes) {
    setSuspended(subject, !enable);
    const what = enable ? 'ENABLE' : 'DISABLE';
    const type = JPushType[`JPUSH_REMOTE_${'userId' in subject ? 'KEY' : 'USER'}_${what}`];
    lock.world.phone.receiveMessage({
      type,
      ...idOf(lock),
      data: accessChangeMessage(lock.world, subject, enable),
    });
    if ('userId' in subject) {
      lock.log.add(toKeyLogEvent(subject, what), subject.userId, subject);
    } else {
      lock.log.add(`EVENT_USER_${what}`, subject.id);
    }
  }
  return changes.length;
}

/** What the people with the lock's phones read. */
export function accessChangeMessage(
  world: World,
  subject: AccessChange['subject'],
  enable: boolean,
) {
  const name = decodeName(subject.name);
  const words = enable
    ? translations(
        `${name} can open the door again.`,
        `${name}可以重新开锁了。`,
        `${name}可以重新開鎖了。`,
      )
    : translations(
        `${name} can't open the door any more.`,
        `${name}已无法开锁。`,
        `${name}已無法開鎖。`,
      );
  return pickTranslation(world, words);
}

/** As the lists of its owners have it. */
function idOf({ world, serial }: Lock) {
  const rows = accounts(world)
    .findByDevice(serial)
    .flatMap((owner) => owner.cardRows());
  return { deviceId: rows.find(({ sn }) => sn === serial)?.deviceId };
}
