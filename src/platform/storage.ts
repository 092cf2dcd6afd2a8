import { createMMKV, deleteMMKV, type MMKV } from 'react-native-mmkv';
import { encryptionKey } from './encryptionKey';
import type { KeyValueStorage } from './storage.types';

const FILE = 'settings';

let opened: Promise<MMKV> | undefined;

async function open(): Promise<MMKV> {
  const { hex, isNew } = await encryptionKey('settings_key');
  if (isNew) {
    // Existing settings, e.g. from a backup, can't be decrypted with the new key.
    deleteMMKV(FILE);
  }
  return createMMKV({
    id: FILE,
    encryptionKey: hex,
    encryptionType: 'AES-256',
    // Otherwise an interrupted write would delete all settings.
    recoveryStrategy: 'recover-on-error',
  });
}

/** All callers share one promise, which keeps the operations in order. */
function store(): Promise<MMKV> {
  opened ??= open().catch((error) => {
    // Reading the key may succeed next time.
    opened = undefined;
    throw error;
  });
  return opened;
}

export const storage: KeyValueStorage = {
  async get(key) {
    return (await store()).getString(key) ?? null;
  },
  async set(key, text) {
    (await store()).set(key, text);
  },
  async remove(key) {
    (await store()).remove(key);
  },
  async removeMany(keys) {
    const mmkv = await store();
    for (const key of keys) {
      mmkv.remove(key);
    }
  },
  async allKeys() {
    return (await store()).getAllKeys();
  },
};
