import { JPushType } from '@orsel/cloud/push/JPushType';
import { toKeyLogEvent } from '../../devices/lock/commands/keys';
import { decodeName } from '../../devices/lock/fields';
import type { Lock } from '../../devices/lock/Lock';
import { flagBits, type LockKey, type LockUser } from '../../devices/lock/usersAndKeys';
import { translations } from '../../sample/translations';
import { perWorld } from '../../world/perWorld';
import type { World } from '../../world/World';
import { accounts } from '../accounts/Accounts';
import { pickTranslation } from '../pickTranslation';

/** Enables or disables a user or key of a lock. */
interface AccessChange {
  readonly subject: LockUser | LockKey;
  readonly enable: boolean;
  /** ID of the account that requested the change. */
  readonly operatorId: number;
}

const pendingChanges = perWorld(() => new Map<Lock, readonly AccessChange[]>());

const pendingChangesFor = (lock: Lock) => pendingChanges(lock.world).get(lock) ?? [];

export function queueAccessChange(lock: Lock, change: AccessChange) {
  cancelAccessChange(lock, change.subject);
  pendingChanges(lock.world).set(lock, [...pendingChangesFor(lock), change]);
}

export function cancelAccessChange(lock: Lock, subject: AccessChange['subject']) {
  const remaining = pendingChangesFor(lock).filter((change) => change.subject !== subject);
  pendingChanges(lock.world).set(lock, remaining);
}

/**
 * Fields of a user or key in the cloud's responses. `status`: 0 enabled, 1 disabled. `operatingStatus`: 0 no
 * pending change, 1 to be enabled, 2 to be disabled.
 */
export function getAccessState(lock: Lock, subject: AccessChange['subject']) {
  const pending = pendingChangesFor(lock).find((change) => change.subject === subject);
  return {
    status: subject.flags & flagBits.forbidden ? 1 : 0,
    operatingStatus: pending ? (pending.enable ? 1 : 2) : 0,
    operatorId: pending?.operatorId ?? 0,
  };
}

export function setDisabled(subject: AccessChange['subject'], isDisabled: boolean) {
  subject.flags = isDisabled
    ? subject.flags | flagBits.forbidden
    : subject.flags & ~flagBits.forbidden;
}

/** Called when the lock contacts the cloud. Returns the number of changes. */
export function applyAccessChanges(lock: Lock): number {
  const changes = pendingChangesFor(lock);
  pendingChanges(lock.world).delete(lock);
  for (const { subject, enable } of changes) {
    setDisabled(subject, !enable);
    const operation = enable ? 'ENABLE' : 'DISABLE';
    // Only keys have a `userId`: the ID of their owner.
    const type = JPushType[`JPUSH_REMOTE_${'userId' in subject ? 'KEY' : 'USER'}_${operation}`];
    lock.world.phone.receiveMessage({
      type,
      ...getDeviceIdField(lock),
      data: accessChangeMessage(lock.world, subject, enable),
    });
    if ('userId' in subject) {
      lock.log.add(toKeyLogEvent(subject, operation), subject.userId, subject);
    } else {
      lock.log.add(`EVENT_USER_${operation}`, subject.id);
    }
  }
  return changes.length;
}

export function accessChangeMessage(
  world: World,
  subject: AccessChange['subject'],
  enable: boolean,
) {
  const name = decodeName(subject.name);
  const texts = enable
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
  return pickTranslation(world, texts);
}

function getDeviceIdField({ world, serial }: Lock) {
  const rows = accounts(world)
    .findByDevice(serial)
    .flatMap((owner) => owner.cardRows());
  return { deviceId: rows.find(({ sn }) => sn === serial)?.deviceId };
}
