import { fromByteArray, toByteArray } from 'base64-js';

/** Decodes Base64. Ignores other characters, such as line breaks, and accepts missing "=" at the end. */
export function base64ToArrayBuffer(text: string): number[] {
  const digits = text.replace(/[^A-Za-z0-9+/]/g, '');
  // A single character in the last group has only 6 bits. That isn't a byte, so it is dropped.
  const complete = digits.length % 4 === 1 ? digits.slice(0, -1) : digits;
  return Array.from(toByteArray(complete.padEnd(Math.ceil(complete.length / 4) * 4, '=')));
}

export function arrayBufferToBase64(bytes: ArrayLike<number>): string {
  return fromByteArray(Uint8Array.from(bytes));
}
