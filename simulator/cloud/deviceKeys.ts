import { authKeys } from '../keys/AuthKeys';
import { encrypt } from '../keys/cipher';
import type { UserKey } from '../keys/KeyService';
import { ServiceError } from '../ServiceError';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';

/** Puts a device's own secret under a new key, as somebody's phone has done long ago. */
export function encryptDeviceSecret(world: World, secret: Buffer) {
  const keys = authKeys(world);
  const remoteUnlockKeyLabel = keys.create();
  const inHex = Buffer.from(secret.toString('hex').toUpperCase());
  const ciphertext = encrypt(inHex, keys.find(remoteUnlockKeyLabel).publicKey);
  return { remoteUnlockKeyLabel, ciphertext };
}

/** Lets a user have a device's key, under their own. */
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
