import {
  createCipheriv,
  createDecipheriv,
  createECDH,
  createHash,
  createPrivateKey,
  createPublicKey,
  sign as signBytes,
  verify as verifyBytes,
} from 'node:crypto';

// The encryption of the simulated phones, locks and clouds. Real ones use SM2. The app never encrypts with
// these keys itself, so the simulator can use a curve that Node supports natively, which is a hundred times
// faster.
const curve = 'prime256v1';

/** Keys in hex. As in SM2, the public key is 04 and the two coordinates of the point. */
export interface KeyPair {
  readonly publicKey: string;
  readonly privateKey: string;
}

export function newKeyPair(): KeyPair {
  const keys = createECDH(curve);
  const publicKey = keys.generateKeys('hex');
  return { publicKey, privateKey: keys.getPrivateKey('hex').padStart(64, '0') };
}

const base64url = (hex: string) => Buffer.from(hex, 'hex').toString('base64url');

const jwk = (publicKey: string) => ({
  kty: 'EC',
  crv: 'P-256',
  x: base64url(publicKey.slice(2, 66)),
  y: base64url(publicKey.slice(66)),
});

export function sign(data: Uint8Array, { privateKey, publicKey }: KeyPair): string {
  const key = { ...jwk(publicKey), d: base64url(privateKey) };
  return signBytes('sha256', data, createPrivateKey({ key, format: 'jwk' })).toString('base64');
}

export function verify(data: Uint8Array, signature: string, publicKey: string): boolean {
  try {
    const key = createPublicKey({ key: jwk(publicKey), format: 'jwk' });
    return verifyBytes('sha256', data, key, Buffer.from(signature, 'base64'));
  } catch {
    // Node throws if the key is invalid.
    return false;
  }
}

// Each message has its own key, derived from the recipient's key and a temporary key pair (ECDH). The nonce
// can therefore be constant.
const ALGORITHM = 'aes-256-gcm';
const nonce = Buffer.alloc(12);
const deriveKey = (secret: Buffer) => createHash('sha256').update(secret).digest();

/** Where the temporary public key and the authentication tag end in a message. */
const [publicKeyEnd, tagEnd] = [65, 81];

/** Returns Base64. */
export function encrypt(data: Uint8Array, publicKey: string): string {
  const keys = createECDH(curve);
  const temporaryPublicKey = keys.generateKeys();
  const key = deriveKey(keys.computeSecret(publicKey, 'hex'));
  const cipher = createCipheriv(ALGORITHM, key, nonce);
  const text = Buffer.concat([cipher.update(data), cipher.final()]);
  return Buffer.concat([temporaryPublicKey, cipher.getAuthTag(), text]).toString('base64');
}

/** Throws if the message was encrypted for another key. */
export function decrypt(message: string, { privateKey }: KeyPair): Buffer {
  const bytes = Buffer.from(message, 'base64');
  const keys = createECDH(curve);
  keys.setPrivateKey(privateKey, 'hex');
  const key = deriveKey(keys.computeSecret(bytes.subarray(0, publicKeyEnd)));
  const decipher = createDecipheriv(ALGORITHM, key, nonce).setAuthTag(
    bytes.subarray(publicKeyEnd, tagEnd),
  );
  return Buffer.concat([decipher.update(bytes.subarray(tagEnd)), decipher.final()]);
}
