import { accounts } from '../../cloud/accounts/Accounts';
import { toKeyLogEvent } from './commands/keys';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

/** Adds a key to the lock, but not to the cloud. Usually, the app reports new phones to the cloud. */
export function storeKey(lock: Lock, key: LockKey) {
  lock.keys = [...lock.keys, key];
  lock.log.add(toKeyLogEvent(key, 'ADD'), key.userId, key);
}

/**
 * Adds the lock to the device list of the phone's owner. Only needed when the app doesn't report the phone
 * itself.
 */
export function reportPhone(lock: Lock, certificateId: string) {
  const owner = accounts(lock.world).findByCertificate(certificateId);
  const certificate = owner?.certificates.find(({ uid }) => uid === certificateId);
  if (certificate) {
    owner?.addPhoneKey(lock, certificate.connectType);
  }
}
