import { bytesToHex } from '@noble/hashes/utils.js';
import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItemAsync, setItemAsync } from 'expo-secure-store';
import { randomBytes } from './randomBytes';

// A push may start the app while the phone is locked.
const options = { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

export interface StorageKey {
  hex: string;
  /** Made just now: whatever was enciphered before (a restored backup) can't be read any more. */
  isNew: boolean;
}

/** The key that enciphers one of the app's stores. It lies in the phone's key store, made once. */
export async function storageKey(name: string, length: number): Promise<StorageKey> {
  const stored = await getItemAsync(name, options);
  if (stored) {
    return { hex: stored, isNew: false };
  }
  const hex = bytesToHex(randomBytes(length));
  await setItemAsync(name, hex, options);
  return { hex, isNew: true };
}
