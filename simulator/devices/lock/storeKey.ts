import { accounts } from '../../cloud/accounts/Accounts';
import { keyEvent } from './commands/keys';
import type { Lock } from './Lock';
import type { LockKey } from './people';

/** The lock tells the cloud of its phones, so that their users find it among their devices. */
export function storeKey(lock: Lock, key: LockKey) {
  lock.keys = [...lock.keys, key];
  lock.log.add(keyEvent(key, 'ADD'), key.user, key);
  const owner = accounts(lock.world).findByCertificate(key.id);
  if (owner && !owner.devices.includes(lock)) {
    owner.owns(lock);
  }
}
