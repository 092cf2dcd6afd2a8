import { getRandomValues } from 'expo-crypto';

/** Random bytes fit for keys. */
export function randomBytes(length: number): Uint8Array {
  return getRandomValues(new Uint8Array(length));
}
