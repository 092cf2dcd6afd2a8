import { accounts } from '../../cloud/accounts/Accounts';
import { toKeyLogEvent } from './commands/keys';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

/** Adds a key to the lock. If the key is a phone, the app usually reports it to the cloud. */
export function storeKey(lock: Lock, key: LockKey) {
  lock.keys = [...lock.keys, key];
  lock.log.add(toKeyLogEvent(key, 'ADD'), key.userId, key);
}

/**
 * Reports a phone to the cloud in place of the app. The cloud then lists the lock in the account of the
 * phone's owner.
 */
export function reportPhone(lock: Lock, certificateId: string) {
  const owner = accounts(lock.world).findByCertificate(certificateId);
  const certificate = owner?.certificates.find(({ uid }) => uid === certificateId);
  if (certificate) {
    owner?.addPhoneKey(lock, certificate.connectType);
  }
}
