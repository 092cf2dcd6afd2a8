import { encrypt } from '../keys/cipher';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { encryptDeviceSecret, issueLicence } from './deviceKeys';

/** What lets a user open a D1 lock from afar. */
export interface RemoteUnlockPermission {
  readonly licToken: string;
  readonly totp: string;
  readonly role: number;
}

/** What the cloud holds of a D1 lock. It can read none of it. */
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

/** As somebody's phone has saved them long ago. */
export function saveKeysOf(world: World, serial: string, { unlockAESKey }: LockSecrets) {
  const { remoteUnlockKeyLabel, ciphertext } = encryptDeviceSecret(world, bytes(unlockAESKey));
  const saved = { remoteUnlockKeyLabel, aesCiphertext: ciphertext, rights: new Map() };
  savedKeys(world).set(serial, saved);
}

/** The right of somebody who has had the lock since before this world began. */
export function createPermission(
  world: World,
  { remoteUnlockKeyLabel }: SavedKeys,
  account: Account,
  { TOTPKey }: LockSecrets,
): RemoteUnlockPermission {
  const { licToken, userKey } = issueLicence(world, remoteUnlockKeyLabel, account);
  return { licToken, totp: encrypt(bytes(TOTPKey), userKey.publicKey), role: 0 };
}
