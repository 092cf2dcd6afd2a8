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

// Real phones and locks have SM2 keys. Here nobody but the simulator itself reads what is signed and
// enciphered, so it takes a curve that Node can reckon with natively: a hundred times as fast.
const curve = 'prime256v1';

/** Both keys as hex; the public one is 04 and the point's two coordinates, as with SM2. */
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
    // What is no key at all makes Node throw.
    return false;
  }
}

// Each message has a key of its own: what the reader's key and one made for the message have in common.
const cipher = 'aes-256-gcm';
const nonce = Buffer.alloc(12);
const messageKey = (secret: Buffer) => createHash('sha256').update(secret).digest();

/** Where in a message its public key ends, and the tag. */
const [keyEnd, tagEnd] = [65, 81];

/** Gives Base64. */
export function encrypt(data: Uint8Array, publicKey: string): string {
  const own = createECDH(curve);
  const head = own.generateKeys();
  const key = messageKey(own.computeSecret(publicKey, 'hex'));
  const writer = createCipheriv(cipher, key, nonce);
  const text = Buffer.concat([writer.update(data), writer.final()]);
  return Buffer.concat([head, writer.getAuthTag(), text]).toString('base64');
}

/** Fails for what is enciphered for another key. */
export function decrypt(message: string, { privateKey }: KeyPair): Buffer {
  const bytes = Buffer.from(message, 'base64');
  const own = createECDH(curve);
  own.setPrivateKey(privateKey, 'hex');
  const key = messageKey(own.computeSecret(bytes.subarray(0, keyEnd)));
  const reader = createDecipheriv(cipher, key, nonce).setAuthTag(bytes.subarray(keyEnd, tagEnd));
  return Buffer.concat([reader.update(bytes.subarray(tagEnd)), reader.final()]);
}
