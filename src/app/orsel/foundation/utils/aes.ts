import { ecb } from '@noble/ciphers/aes.js';
import { bytesToHex, hexToBytes } from '@noble/ciphers/utils.js';
import { arrayBufferToBase64, base64ToArrayBuffer } from './base64';
import { textFromCodeUnits } from './codeUnits';

const BLOCK_SIZE = 16;

/** Ignores bytes after the last complete block, so that invalid data doesn't throw. */
function decryptBlocks(key: Uint8Array, cipherText: string): Uint8Array {
  const bytes = Uint8Array.from(base64ToArrayBuffer(cipherText));
  const completeBlocks = bytes.subarray(0, bytes.length - (bytes.length % BLOCK_SIZE));
  return ecb(key, { disablePadding: true }).decrypt(completeBlocks);
}

/** AES in ECB mode. Keys and data are hex or Base64 strings, as devices and clouds send them. */
class AES {
  /** Takes hex strings and returns Base64. */
  encryptWithPkcs7(key: string, data: string): string {
    return arrayBufferToBase64(ecb(hexToBytes(key)).encrypt(hexToBytes(data)));
  }

  /**
   * Takes a hex key and Base64 data, and returns lower-case hex.
   *
   * Doesn't check the padding: a wrong key leads to a meaningless result instead of an error.
   * `CommonUtils.decryptAccount` relies on this.
   */
  decryptWithPkcs7(key: string, cipherText: string): string {
    const plain = decryptBlocks(hexToBytes(key), cipherText);
    const padding = plain[plain.length - 1] ?? 0;
    return bytesToHex(plain.subarray(0, Math.max(0, plain.length - padding)));
  }

  /**
   * Decrypts text without padding, for D1 locks. `key` is a hex string encoded in Base64. Throws if the
   * result is not valid UTF-8.
   */
  decrypt(key: string, cipherText: string): string {
    const hexKey = textFromCodeUnits(base64ToArrayBuffer(key));
    const plain = decryptBlocks(hexToBytes(hexKey), cipherText);
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(plain);
  }

  /** Formats 32-bit words as upper-case hex bytes, separated by spaces. */
  wordArrayToHexStr(words: readonly number[]): string {
    const digits = words.map((word) => (word >>> 0).toString(16).padStart(8, '0')).join('');
    return (digits.toUpperCase().match(/../g) ?? []).join(' ');
  }
}

export const aes = new AES();
