import { fromByteArray, toByteArray } from 'base64-js';

/**
 * The bytes of a Base64 text. Reads whatever it gets: other characters, line breaks among them, are
 * skipped, and missing "=" do no harm.
 */
export function base64ToArrayBuffer(text: string): number[] {
  const digits = text.replace(/[^A-Za-z0-9+/]/g, '');
  // A single digit of the last group holds no whole byte.
  const whole = digits.length % 4 === 1 ? digits.slice(0, -1) : digits;
  return Array.from(toByteArray(whole.padEnd(Math.ceil(whole.length / 4) * 4, '=')));
}

export function arrayBufferToBase64(bytes: ArrayLike<number>): string {
  return fromByteArray(Uint8Array.from(bytes));
}
