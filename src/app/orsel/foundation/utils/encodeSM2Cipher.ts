import { hexToBytes } from '@noble/hashes/utils.js';

const INTEGER = 0x02;
const OCTET_STRING = 0x04;
const SEQUENCE = 0x30;

/** A length below 128 is one byte; a longer one is led by the number of its bytes. */
function lengthBytes(length: number): number[] {
  if (length < 0x80) {
    return [length];
  }
  const bytes: number[] = [];
  for (let rest = length; rest > 0; rest = Math.floor(rest / 0x100)) {
    bytes.unshift(rest & 0xff);
  }
  return [0x80 | bytes.length, ...bytes];
}

const element = (tag: number, content: number[]) => [
  tag,
  ...lengthBytes(content.length),
  ...content,
];

/** The shortest form of an unsigned number; a leading zero keeps it from reading as negative. */
function integer(hex: string): number[] {
  const digits = hex.replace(/^0+/, '') || '0';
  const bytes = Array.from(hexToBytes(digits.length % 2 ? `0${digits}` : digits));
  return element(INTEGER, (bytes[0] ?? 0) >= 0x80 ? [0, ...bytes] : bytes);
}

const octets = (hex: string) => element(OCTET_STRING, Array.from(hexToBytes(hex)));

/** An SM2 cipher text in the DER form of GM/T 0009. All four parts are hex text. */
export function encodeSM2Cipher(x: string, y: string, hash: string, cipher: string): number[] {
  return element(SEQUENCE, [...integer(x), ...integer(y), ...octets(hash), ...octets(cipher)]);
}
