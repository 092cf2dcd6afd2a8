import { ecb } from '@noble/ciphers/aes.js';
import { hexToBytes } from '@noble/ciphers/utils.js';

// The cloud stores the lock's pictures and voice messages encrypted with the lock's file key, a hex string.

export const encryptFile = (key: string, plain: Uint8Array): Uint8Array =>
  ecb(hexToBytes(key)).encrypt(plain);

/** With a wrong key, this usually throws, but may also return a damaged file. */
export const decryptFile = (key: string, cipher: Uint8Array): Uint8Array =>
  ecb(hexToBytes(key)).decrypt(cipher);
