import { hexToBytes } from '@noble/hashes/utils.js';

const INTEGER = 0x02;
const OCTET_STRING = 0x04;
const SEQUENCE = 0x30;

/**
 * Encodes a length in DER. Lengths up to 127 take one byte. For others, the first byte says how many length
 * bytes follow.
 */
function lengthBytes(length: number): number[] {
  if (length < 0x80) {
    return [length];
  }
  const bytes: number[] = [];
  for (let remaining = length; remaining > 0; remaining = Math.floor(remaining / 0x100)) {
    bytes.unshift(remaining & 0xff);
  }
  return [0x80 | bytes.length, ...bytes];
}

const element = (tag: number, content: number[]) => [
  tag,
  ...lengthBytes(content.length),
  ...content,
];

/**
 * DER integers are signed, so a zero byte is added if the first bit is set. Other leading zeros are removed.
 */
function integer(hex: string): number[] {
  const digits = hex.replace(/^0+/, '') || '0';
  const bytes = Array.from(hexToBytes(digits.length % 2 ? `0${digits}` : digits));
  return element(INTEGER, (bytes[0] ?? 0) >= 0x80 ? [0, ...bytes] : bytes);
}

const octets = (hex: string) => element(OCTET_STRING, Array.from(hexToBytes(hex)));

/**
 * Encodes a ciphertext of SM2, the Chinese standard for elliptic curves, in DER as defined by GM/T 0009.
 * Takes four hex strings. `x` and `y` are the coordinates of a point.
 */
export function encodeSM2Cipher(x: string, y: string, hash: string, cipher: string): number[] {
  return element(SEQUENCE, [...integer(x), ...integer(y), ...octets(hash), ...octets(cipher)]);
}
