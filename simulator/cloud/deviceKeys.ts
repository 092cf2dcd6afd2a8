import { authKeys } from '../keys/AuthKeys';
import { encrypt } from '../keys/cipher';
import type { UserKey } from '../keys/KeyService';
import { ServiceError } from '../ServiceError';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';

/** Encrypts a device's secret with a new key, as the owner's phone does when it binds the device. */
export function encryptDeviceSecret(world: World, secret: Buffer) {
  const keys = authKeys(world);
  const remoteUnlockKeyLabel = keys.create();
  // Phones encrypt such secrets as hex text.
  const hexText = Buffer.from(secret.toString('hex').toUpperCase());
  const ciphertext = encrypt(hexText, keys.find(remoteUnlockKeyLabel).publicKey);
  return { remoteUnlockKeyLabel, ciphertext };
}

/**
 * Issues a licence that allows a user to decrypt a device's secret. `authKeyLabel`: the device's
 * `remoteUnlockKeyLabel`.
 */
export function issueLicence(
  world: World,
  authKeyLabel: string,
  { userKey }: Account,
): { licToken: string; userKey: UserKey } {
  if (!userKey) {
    throw new ServiceError('ERROR_HTTP_USER_NOT_AUTH', 'The user has no key');
  }
  const request = JSON.stringify({ authKeyLabel, toUserKeyLabel: userKey.label });
  return { licToken: authKeys(world).issueLicence(request), userKey };
}
