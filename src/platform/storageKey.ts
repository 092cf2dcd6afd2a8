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

/** In bytes. The library for settings takes its key as a text of 32 characters. */
const KEY_LENGTHS = { settings_key: 16, database_key: 32 };

type KeyName = keyof typeof KEY_LENGTHS;

const keys = new Map<KeyName, Promise<StorageKey>>();

/** The key that enciphers one of the app's stores. It lies in the phone's key store, made once. */
export function storageKey(name: KeyName): Promise<StorageKey> {
  const key = keys.get(name) ?? readOrCreateKey(name);
  keys.set(name, key);
  // The key store may answer the next time.
  key.catch(() => keys.delete(name));
  return key;
}

/** The key store is slow, so it is asked while the first screen is still being drawn. */
export function preloadStorageKeys() {
  storageKey('settings_key');
  storageKey('database_key');
}

async function readOrCreateKey(name: KeyName): Promise<StorageKey> {
  const stored = await getItemAsync(name, options);
  if (stored) {
    return { hex: stored, isNew: false };
  }
  const hex = bytesToHex(randomBytes(KEY_LENGTHS[name]));
  await setItemAsync(name, hex, options);
  return { hex, isNew: true };
}
