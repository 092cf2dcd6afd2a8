import { ecb } from '@noble/ciphers/aes.js';
import { hexToBytes } from '@noble/ciphers/utils.js';

// The lock's pictures and voice messages lie in the cloud under its file key (hex).

export const encryptFile = (key: string, plain: Uint8Array): Uint8Array =>
  ecb(hexToBytes(key)).encrypt(plain);

/** Fails for a file that is not under this key. */
export const decryptFile = (key: string, cipher: Uint8Array): Uint8Array =>
  ecb(hexToBytes(key)).decrypt(cipher);
