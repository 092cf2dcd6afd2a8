import { authKeys } from '../keys/AuthKeys';
import { encrypt } from '../keys/cipher';
import { Refusal } from '../Refusal';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import type { Account } from './accounts/Account';

/** What lets a user open a D1 lock from afar. */
export interface Right {
  readonly licToken: string;
  readonly totp: string;
  readonly role: number;
}

/** What the cloud holds of a D1 lock. It can read none of it. */
export interface SavedKeys {
  readonly remoteUnlockKeyLabel: string;
  readonly aesCiphertext: string;
  readonly rights: Map<Account, Right>;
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
  const label = authKeys(world).create();
  const inHex = Buffer.from(bytes(unlockAESKey).toString('hex').toUpperCase());
  savedKeys(world).set(serial, {
    remoteUnlockKeyLabel: label,
    aesCiphertext: encrypt(inHex, authKeys(world).find(label).publicKey),
    rights: new Map(),
  });
}

/** The right of somebody who has had the lock since before this world began. */
export function grant(
  world: World,
  { remoteUnlockKeyLabel: authKeyLabel }: SavedKeys,
  { userKey }: Account,
  { TOTPKey }: LockSecrets,
): Right {
  if (!userKey) {
    throw new Refusal('ERROR_HTTP_USER_NOT_AUTH', 'The user has no key');
  }
  const request = JSON.stringify({ authKeyLabel, toUserKeyLabel: userKey.label });
  return {
    licToken: authKeys(world).license(request),
    totp: encrypt(bytes(TOTPKey), userKey.publicKey),
    role: 0,
  };
}
