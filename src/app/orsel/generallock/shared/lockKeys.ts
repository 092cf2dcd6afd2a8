import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockAuth } from '@orsel/cloud/api/responses/generalLock';
import { QEVManager } from '@orsel/cloud/keys/QEVManager';
import { Config } from '@orsel/foundation/session/Config';
import { arrayBufferToBase64, base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import type { LockIds } from '@orsel/lockfamilies/lockIds';
import { getLockCert } from '@orsel/lockfamilies/tolvin/vkm';

// Who may do what on a General lock is decided by the lock itself: the app hands it passwords that only
// the lock can read, under the user's signature.

/** Stands before the bytes of every message of this kind. */
export const MESSAGE_VERSION = 1;

const ownKeyLabel = () => Config.getInstance().getUserKeyLabel() ?? '';

/** By this digest the lock knows a password. */
export const passwordDigest = (password: string): Uint8Array => md5(utf8ToBytes(password));

export const passwordProof = (password: string): number[] => [
  MESSAGE_VERSION,
  ...passwordDigest(password),
];

/**
 * Bytes that only the lock can read, as Base64. `dual`: for locks that manage the administrator's
 * password from afar too (`supportRemoteDualPwd`), which expect another cipher.
 */
export async function encryptForLock(
  card: LockIds,
  bytes: readonly number[],
  dual: boolean,
): Promise<string> {
  const { pubKey, devCaCert } = await getLockCert(card);
  if (!dual) {
    return new QEVManager().encryptDataWithPublicKey(pubKey, arrayBufferToBase64(bytes));
  }
  // Few locks need it, and its libraries are large.
  const { encryptForCertificate } = await import('./sm2');
  return encryptForCertificate(devCaCert, bytes);
}

/** What the signed-in user may do on the lock. */
export async function getAuthDetail(deviceId: string): Promise<GeneralLockAuth> {
  return (await GENERAL_LOCK_API.GENERAL_LOCK_GET_AUTH_DETAIL({ deviceId })).data;
}

interface UnlockKey {
  /** In hex, for what the user and the lock tell each other. */
  readonly aesKey: string;
  /** Base64 of that key and the mask that follows it, for temporary passwords. */
  readonly unlockKey: string;
  /** The user's number on the lock. */
  readonly localUid: string;
}

/** The secret that the lock shares with the signed-in user. */
export async function getUnlockKey(deviceId: string): Promise<UnlockKey> {
  const keyLabel = ownKeyLabel();
  const { aesCiphertext, localUid } = await getAuthDetail(deviceId);
  const plain = await new QEVManager().decryptDataWithUserKey(aesCiphertext, keyLabel);
  const [, ...key] = base64ToArrayBuffer(plain);
  return {
    aesKey: bytesToHex(Uint8Array.from(key.slice(0, 16))),
    unlockKey: arrayBufferToBase64(key.slice(0, 20)),
    localUid: localUid || '0',
  };
}

/** With these the lock's files are enciphered: pictures and voice messages. */
export async function getLockPubKeyAndFileAseKey(card: LockIds) {
  const keyLabel = ownKeyLabel();
  const { pubKey, userEncFileAesKey, lockEncFileAesKey } = await getLockCert(card);
  const keys = new QEVManager();
  const fileAesKeyBase64 = await keys.decryptDataWithUserKey(userEncFileAesKey, keyLabel);
  const fileAesKeyHex = bytesToHex(Uint8Array.from(base64ToArrayBuffer(fileAesKeyBase64)));
  return { lockPubKey: pubKey, fileAesKeyHex, fileAesKeyBase64, lockEncFileAesKey };
}
