import { ecb } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes } from '@noble/ciphers/utils.js';
import { arrayBufferToBase64, base64ToArrayBuffer } from './base64';
import { textFromCodeUnits } from './codeUnits';

const BLOCK_SIZE = 16;

/** Whole blocks only: what a text that is no cipher text has beyond them is left out. */
function decryptBlocks(key: Uint8Array, cipherText: string): Uint8Array {
  const bytes = Uint8Array.from(base64ToArrayBuffer(cipherText));
  const whole = bytes.subarray(0, bytes.length - (bytes.length % BLOCK_SIZE));
  return ecb(key, { disablePadding: true }).decrypt(whole);
}

/** AES in ECB mode, with the text forms in which locks, sanitizers and the cloud expect it. */
class AES {
  /** Key and data as hex text; the result is Base64. */
  encryptWithPkcs7(key: string, data: string): string {
    return arrayBufferToBase64(ecb(hexToBytes(key)).encrypt(hexToBytes(data)));
  }

  /**
   * Key as hex text; the result is lower-case hex.
   *
   * The padding is removed unchecked, so a wrong key gives a meaningless result and no failure:
   * stored accounts are tried this way.
   */
  decryptWithPkcs7(key: string, cipherText: string): string {
    const plain = decryptBlocks(hexToBytes(key), cipherText);
    const padding = plain[plain.length - 1] ?? 0;
    return bytesToHex(plain.subarray(0, Math.max(0, plain.length - padding)));
  }

  /** Key as Base64 of its hex text; the data has no padding. Fails when the result is no UTF-8. */
  decrypt(key: string, cipherText: string): string {
    const hexKey = textFromCodeUnits(base64ToArrayBuffer(key));
    const plain = decryptBlocks(hexToBytes(hexKey), cipherText);
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(plain);
  }

  /** Upper-case hex bytes separated by blanks. */
  wordArrayToHexStr(words: readonly number[]): string {
    const digits = words.map((word) => (word >>> 0).toString(16).padStart(8, '0')).join('');
    return (digits.toUpperCase().match(/../g) ?? []).join(' ');
  }
}

export const aes = new AES();
