import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockAuth } from '@orsel/cloud/api/responses/generalLock';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { getLockCert } from '@orsel/lockfamilies/tolvin/vkm';

// General locks check passwords themselves. The app encrypts the passwords for the lock, so that the cloud
// can't read them.

/** First byte of every encrypted message. */
export const MESSAGE_VERSION = 1;

const ownKeyLabel = () => Config.getInstance().getUserKeyLabel() ?? '';

/** Locks identify a password by this hash. */
export const passwordDigest = (password: string): Uint8Array => md5(utf8ToBytes(password));

export const versionedPasswordDigest = (password: string): number[] => [
  MESSAGE_VERSION,
  ...passwordDigest(password),
];

/** Encrypts bytes with the lock's public key. Returns Base64. */
export async function encryptForLock(
  card: LockIds,
  bytes: readonly number[],
  useSM2: boolean,
): Promise<string> {
  const { pubKey, devCaCert } = await getLockCert(card);
  if (!useSM2) {
    return new QEVManager().encryptDataWithPublicKey(pubKey, arrayBufferToBase64(bytes));
  }
  // Loaded on demand, because few locks need it and its libraries are large.
  const { encryptForCertificate } = await import('./sm2');
  return encryptForCertificate(devCaCert, bytes);
}

/** Fetches the permissions of the signed-in user on the lock. */
export async function getAuthDetail(deviceId: string): Promise<GeneralLockAuth> {
  return (await GENERAL_LOCK_API.GENERAL_LOCK_GET_AUTH_DETAIL({ deviceId })).data;
}

interface SharedKeys {
  /** First 16 bytes of the shared secret, in hex. Encrypts messages between the user and the lock. */
  readonly aesKey: string;
  /** First 20 bytes of the shared secret, in Base64. Temporary passwords are computed from it. */
  readonly unlockKey: string;
  /** The user's ID on the lock. */
  readonly localUid: string;
}

/** Fetches the secret that the lock shares with the signed-in user. */
export async function getSharedKeys(deviceId: string): Promise<SharedKeys> {
  const keyLabel = ownKeyLabel();
  const { aesCiphertext, localUid } = await getAuthDetail(deviceId);
  const plain = await new QEVManager().decryptDataWithUserKey(aesCiphertext, keyLabel);
  // The first byte is the version.
  const [, ...key] = base64ToArrayBuffer(plain);
  return {
    aesKey: bytesToHex(Uint8Array.from(key.slice(0, 16))),
    unlockKey: arrayBufferToBase64(key.slice(0, 20)),
    localUid: localUid || '0',
  };
}

/**
 * Fetches the key that encrypts the lock's files (pictures and voice messages). `lockEncFileAesKey` is the
 * same key, encrypted for the lock.
 */
export async function getLockPubKeyAndFileAseKey(card: LockIds) {
  const keyLabel = ownKeyLabel();
  const { pubKey, userEncFileAesKey, lockEncFileAesKey } = await getLockCert(card);
  const keys = new QEVManager();
  const fileAesKeyBase64 = await keys.decryptDataWithUserKey(userEncFileAesKey, keyLabel);
  const fileAesKeyHex = bytesToHex(Uint8Array.from(base64ToArrayBuffer(fileAesKeyBase64)));
  return { lockPubKey: pubKey, fileAesKeyHex, fileAesKeyBase64, lockEncFileAesKey };
}
