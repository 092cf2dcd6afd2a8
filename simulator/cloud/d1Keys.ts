import { encrypt } from '../keys/cipher';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';
import { encryptDeviceSecret, issueLicence } from './deviceKeys';

/** Allows a user to open a D1 lock remotely. */
export interface RemoteUnlockPermission {
  readonly licToken: string;
  /** The lock's `TOTPKey`, encrypted for the user. */
  readonly totp: string;
  readonly role: number;
}

/** A D1 lock's keys in the cloud. They are encrypted, and the cloud can't decrypt them. */
export interface SavedKeys {
  /** Label of the key that encrypts the lock's `unlockAESKey`. */
  readonly remoteUnlockKeyLabel: string;
  /** The encrypted `unlockAESKey`. */
  readonly aesCiphertext: string;
  readonly permissions: Map<Account, RemoteUnlockPermission>;
}

/** By the lock's serial. */
export const savedKeys = perWorld(() => new Map<string, SavedKeys>());

interface LockSecrets {
  readonly unlockAESKey: string;
  readonly TOTPKey: string;
}

const decodeBase64 = (base64: string) => Buffer.from(base64, 'base64');

/** For a lock that is already set up when it is added to the world. */
export function saveKeysOf(world: World, serial: string, { unlockAESKey }: LockSecrets) {
  const { remoteUnlockKeyLabel, ciphertext } = encryptDeviceSecret(
    world,
    decodeBase64(unlockAESKey),
  );
  const saved = { remoteUnlockKeyLabel, aesCiphertext: ciphertext, permissions: new Map() };
  savedKeys(world).set(serial, saved);
}

/** For a user who already has the lock when it is added to the world. */
export function createPermission(
  world: World,
  { remoteUnlockKeyLabel }: SavedKeys,
  account: Account,
  { TOTPKey }: LockSecrets,
): RemoteUnlockPermission {
  const { licToken, userKey } = issueLicence(world, remoteUnlockKeyLabel, account);
  // Role 0: the owner.
  return { licToken, totp: encrypt(decodeBase64(TOTPKey), userKey.publicKey), role: 0 };
}
