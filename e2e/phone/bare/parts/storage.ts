import { webcrypto } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import { Emitter, expoModule, reactModule } from '../NativeModuleMock';

/** What stays on the phone when the app ends. */
const kept = perWorld(() => ({
  secrets: new Map<string, string>(),
  settings: new Map<string, { key: string; texts: Map<string, string> }>(),
}));

export const secureStore = expoModule('ExpoSecureStore', ({ world }) => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getValueWithKeyAsync: async (key: string) => kept(world).secrets.get(key) ?? null,
  async setValueWithKeyAsync(text: string, key: string) {
    kept(world).secrets.set(key, text);
  },
}));

export const crypto = expoModule('ExpoCrypto', () => ({
  getRandomValues: (bytes: Uint8Array) =>
    bytes.set(webcrypto.getRandomValues(new Uint8Array(bytes.length))),
}));

interface Configuration {
  id: string;
  encryptionKey?: string;
  encryptionType?: 'AES-128' | 'AES-256';
}

// expo-crypto extends its classes as it loads; nobody here enciphers with them.
export const cryptoClasses = expoModule('ExpoCryptoAES', () => ({
  EncryptionKey: Emitter,
  SealedData: Emitter,
}));

/** react-native-mmkv/cpp/HybridMMKV.cpp */
export const nitro = reactModule('NitroModules', ({ world, global }) => {
  const { settings } = kept(world);

  function createMMKV({ id, encryptionKey: key = '', encryptionType }: Configuration) {
    if (key.length > (encryptionType === 'AES-256' ? 32 : 16)) {
      throw new Error('Failed to create MMKV instance! `encryptionKey` is too long');
    }
    // What another key has enciphered is dropped without a word.
    const stored = settings.get(id);
    const { texts } = stored?.key === key ? stored : { texts: new Map<string, string>() };
    settings.set(id, { key, texts });
    return {
      getString: (name: string) => texts.get(name),
      set: (name: string, text: string) => void texts.set(name, text),
      remove: (name: string) => texts.delete(name),
      getAllKeys: () => [...texts.keys()],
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
      global.NitroModulesProxy = { createHybridObject: (name: string) => objects[name] };
    },
  };
});
