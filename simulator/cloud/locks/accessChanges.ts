import { JPushType } from '@orsel/cloud/push/JPushType';
import { keyEvent } from '../../devices/lock/commands/keys';
import { nameIn } from '../../devices/lock/fields';
import type { Lock } from '../../devices/lock/Lock';
import { flags, type LockKey, type LockUser } from '../../devices/lock/usersAndKeys';
import { names } from '../../sample/translations';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import { accounts } from '../accounts/Accounts';
import { wordsFor } from '../pickTranslation';

/** Switches a user or a key of a lock on or off, once the lock has fetched it. */
interface Order {
  readonly subject: LockUser | LockKey;
  readonly enable: boolean;
  /** The account that gave it. */
  readonly operatorId: number;
}

/** What locks have not fetched yet. */
const waiting = perWorld(() => new Map<Lock, readonly Order[]>());

const ordersFor = (lock: Lock) => waiting(lock.world).get(lock) ?? [];

/** A new order replaces the one before it. */
export function order(lock: Lock, one: Order) {
  takeBack(lock, one.subject);
  waiting(lock.world).set(lock, [...ordersFor(lock), one]);
}

export function takeBack(lock: Lock, subject: Order['subject']) {
  const left = ordersFor(lock).filter((one) => one.subject !== subject);
  waiting(lock.world).set(lock, left);
}

/** The state of a user or a key, as the app's lists have it. */
export function stateOf(lock: Lock, subject: Order['subject']) {
  const pending = ordersFor(lock).find((one) => one.subject === subject);
  return {
    status: subject.flags & flags.forbidden ? 1 : 0,
    operatingStatus: pending ? (pending.enable ? 1 : 2) : 0,
    operatorId: pending?.operatorId ?? 0,
  };
}

export function suspend(subject: Order['subject'], isOff: boolean) {
  subject.flags = isOff ? subject.flags | flags.forbidden : subject.flags & ~flags.forbidden;
}

/** The lock calls the cloud, as it does every two hours. Gives the number of orders. */
export function fetchOrders(lock: Lock): number {
  const orders = ordersFor(lock);
  waiting(lock.world).delete(lock);
  for (const { subject, enable } of orders) {
    suspend(subject, !enable);
    const what = enable ? 'ENABLE' : 'DISABLE';
    const type = JPushType[`JPUSH_REMOTE_${'user' in subject ? 'KEY' : 'USER'}_${what}`];
    lock.world.phone.receiveMessage({
      type,
      ...idOf(lock),
      data: outcomeOf(lock.world, subject, enable),
    });
    if ('user' in subject) {
      lock.log.add(keyEvent(subject, what), subject.user, subject);
    } else {
      lock.log.add(`EVENT_USER_${what}`, subject.id);
    }
  }
  return orders.length;
}

/** What the people with the lock's phones read. */
export function outcomeOf(world: World, subject: Order['subject'], enable: boolean) {
  const name = nameIn(subject.name);
  const words = enable
    ? names(
        `${name} can open the door again.`,
        `${name}可以重新开锁了。`,
        `${name}可以重新開鎖了。`,
      )
    : names(`${name} can't open the door any more.`, `${name}已无法开锁。`, `${name}已無法開鎖。`);
  return wordsFor(world, words);
}

/** As the lists of its owners have it. */
function idOf({ world, serial }: Lock) {
  const rows = accounts(world)
    .ownersOf(serial)
    .flatMap((owner) => owner.cardRows());
  return { deviceId: rows.find(({ sn }) => sn === serial)?.deviceId };
}
