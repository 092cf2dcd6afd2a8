/*
 * Keeps the app's secrets and settings in memory and offers them through the interfaces of
 * expo-secure-store and react-native-mmkv. Both use `persistedData`, which belongs to the world
 * and not to a module, so a module that is created again finds the earlier values. Random bytes
 * for the app come from Node's crypto. MMKV is reached in two steps: `install` puts a proxy on the
 * app's global object, and the proxy hands out the factory that creates the stores.
 */
import { webcrypto } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import { Emitter, expoModule, reactModule } from '../NativeModuleMock';

/** The app's stored data, which survives a restart. */
const persistedData = perWorld(() => ({
  secrets: new Map<string, string>(),
  settings: new Map<string, { encryptionKey: string; values: Map<string, string> }>(),
}));

export const secureStore = expoModule('ExpoSecureStore', ({ world }) => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getValueWithKeyAsync: async (key: string) => persistedData(world).secrets.get(key) ?? null,
  // The value comes before the key. Both are strings, so the compiler wouldn't notice if they were
  // swapped.
  async setValueWithKeyAsync(value: string, key: string) {
    persistedData(world).secrets.set(key, value);
  },
}));

/**
 * Fills the caller's array in place with as many random bytes as it has elements.
 */
export const crypto = expoModule('ExpoCrypto', () => ({
  getRandomValues: (bytes: Uint8Array) =>
    bytes.set(webcrypto.getRandomValues(new Uint8Array(bytes.length))),
}));

interface Configuration {
  id: string;
  encryptionKey?: string;
  encryptionType?: 'AES-128' | 'AES-256';
}

// expo-crypto extends these classes when it loads.
export const cryptoClasses = expoModule('ExpoCryptoAES', () => ({
  EncryptionKey: Emitter,
  SealedData: Emitter,
}));

/** Mocks react-native-mmkv (cpp/HybridMMKV.cpp). */
export const nitro = reactModule('NitroModules', ({ world, global }) => {
  const { settings } = persistedData(world);

  function createMMKV({ id, encryptionKey = '', encryptionType }: Configuration) {
    // Only AES-256 allows 32 characters. Without a type, the limit is 16, so a key with 20
    // characters throws unless the type is AES-256.
    if (encryptionKey.length > (encryptionType === 'AES-256' ? 32 : 16)) {
      throw new Error('Failed to create MMKV instance! `encryptionKey` is too long');
    }
    // MMKV silently drops data that was encrypted with another key.
    const stored = settings.get(id);
    // With the right key, the new instance shares the stored map, so instances with the same ID
    // see each other's changes.
    const { values } =
      stored?.encryptionKey === encryptionKey ? stored : { values: new Map<string, string>() };
    // After a wrong key, this replaces the stored entry with an empty one. Opening the store again
    // with the earlier key doesn't bring the values back.
    settings.set(id, { encryptionKey, values });
    return {
      getString: (name: string) => values.get(name),
      set: (name: string, value: string) => void values.set(name, value),
      remove: (name: string) => values.delete(name),
      getAllKeys: () => [...values.keys()],
      trim: () => undefined,
      checkContentChanged: () => undefined,
    };
  }

  const objects: Record<string, object> = {
    MMKVFactory: {
      initializeMMKV: () => undefined,
      createMMKV,
      deleteMMKV: (id: string) => settings.delete(id),
    },
    MMKVPlatformContext: {
      getBaseDirectory: () => '/app/documents/mmkv',
      getAppGroupDirectory: () => undefined,
    },
  };
  return {
    install() {
      // Each name leads to the same object every time, and a name that isn't in `objects` gives
      // undefined.
      global.NitroModulesProxy = { createHybridObject: (name: string) => objects[name] };
    },
  };
});
