import { accounts } from '../../cloud/accounts/Accounts';
import { toKeyLogEvent } from './commands/keys';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

export function storeKey(lock: Lock, key: LockKey) {
  lock.keys = [...lock.keys, key];
  lock.log.add(toKeyLogEvent(key, 'ADD'), key.userId, key);
}

/** Reports a phone to the cloud as a key of the lock. Usually the app does this. */
export function reportPhone(lock: Lock, certificateId: string) {
  const owner = accounts(lock.world).findByCertificate(certificateId);
  const certificate = owner?.certificates.find(({ uid }) => uid === certificateId);
  if (certificate) {
    owner?.addPhoneKey(lock, certificate.connectType);
  }
}
