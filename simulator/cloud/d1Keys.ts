import { encrypt } from '../keys/cipher';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { encryptDeviceSecret, issueLicence } from './deviceKeys';

/** Allows a user to open a D1 lock remotely. */
export interface RemoteUnlockPermission {
  readonly licToken: string;
  readonly totp: string;
  readonly role: number;
}

/** The keys of a D1 lock as the cloud stores them. They are encrypted, so the cloud can't use them. */
export interface SavedKeys {
  readonly remoteUnlockKeyLabel: string;
  readonly aesCiphertext: string;
  readonly rights: Map<Account, RemoteUnlockPermission>;
}

/** By the lock's serial. */
export const savedKeys = perWorld(() => new Map<string, SavedKeys>());

interface LockSecrets {
  readonly unlockAESKey: string;
  readonly TOTPKey: string;
}

const bytes = (base64: string) => Buffer.from(base64, 'base64');

/** For a lock that was bound before the world started. */
export function saveKeysOf(world: World, serial: string, { unlockAESKey }: LockSecrets) {
  const { remoteUnlockKeyLabel, ciphertext } = encryptDeviceSecret(world, bytes(unlockAESKey));
  const saved = { remoteUnlockKeyLabel, aesCiphertext: ciphertext, rights: new Map() };
  savedKeys(world).set(serial, saved);
}

/** For a user who had the lock before the world started. */
export function createPermission(
  world: World,
  { remoteUnlockKeyLabel }: SavedKeys,
  account: Account,
  { TOTPKey }: LockSecrets,
): RemoteUnlockPermission {
  const { licToken, userKey } = issueLicence(world, remoteUnlockKeyLabel, account);
  return { licToken, totp: encrypt(bytes(TOTPKey), userKey.publicKey), role: 0 };
}
