import { bytesToHex } from '@noble/hashes/utils.js';
import { AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY, getItemAsync, setItemAsync } from 'expo-secure-store';
import { randomBytes } from './randomBytes';

// The keys must be readable while the phone is locked, because a push notification can start the app then.
const options = { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

export interface EncryptionKey {
  hex: string;
  /**
   * True if the key was just created. Data encrypted with an earlier key, e.g. from a backup, can't be read
   * and must be deleted.
   */
  isNew: boolean;
}

/** In bytes. The settings library expects 32 characters, which are 16 bytes in hex. */
const KEY_LENGTHS = { settings_key: 16, database_key: 32 };

type KeyName = keyof typeof KEY_LENGTHS;

const keys = new Map<KeyName, Promise<EncryptionKey>>();

/**
 * Returns the encryption key of the settings or the databases. Creates it in the phone's key store on first
 * use.
 */
export function encryptionKey(name: KeyName): Promise<EncryptionKey> {
  const key = keys.get(name) ?? readOrCreateKey(name);
  keys.set(name, key);
  // Doesn't cache a failure, because reading the key may succeed next time.
  key.catch(() => keys.delete(name));
  return key;
}

/** Reads the keys while the first screen renders, because the key store is slow. */
export function preloadEncryptionKeys() {
  encryptionKey('settings_key');
  encryptionKey('database_key');
}

async function readOrCreateKey(name: KeyName): Promise<EncryptionKey> {
  const stored = await getItemAsync(name, options);
  if (stored) {
    return { hex: stored, isNew: false };
  }
  const hex = bytesToHex(randomBytes(KEY_LENGTHS[name]));
  await setItemAsync(name, hex, options);
  return { hex, isNew: true };
}
