import { accounts } from '../../cloud/accounts/Accounts';
import { toKeyLogEvent } from './commands/keys';
import type { Lock } from './Lock';
import type { LockKey } from './usersAndKeys';

/** That a phone has become a key, its app tells the cloud. */
export function storeKey(lock: Lock, key: LockKey) {
  lock.keys = [...lock.keys, key];
  lock.log.add(toKeyLogEvent(key, 'ADD'), key.userId, key);
}

/** The lock tells it, where no app does, so that the phone's owner finds it among their devices. */
export function reportPhone(lock: Lock, certificateId: string) {
  const owner = accounts(lock.world).findByCertificate(certificateId);
  const certificate = owner?.certificates.find(({ uid }) => uid === certificateId);
  if (certificate) {
    owner?.addPhoneKey(lock, certificate.connectType);
  }
}
