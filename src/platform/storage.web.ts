import { currentWorld } from './simulated/world';
import type { KeyValueStorage } from './storage.types';

/** In Node, where there is no page, the values live as long as the process. */
const memory: Record<string, string> = {};

// Each world's phone has a storage of its own.
const prefix = () => `${currentWorld().id}/`;
const texts = (): Record<string, string> =>
  typeof document === 'undefined' ? memory : globalThis.localStorage;

export const storage: KeyValueStorage = {
  async get(key) {
    return texts()[prefix() + key] ?? null;
  },
  async set(key, text) {
    texts()[prefix() + key] = text;
  },
  async remove(key) {
    delete texts()[prefix() + key];
  },
  async removeMany(keys) {
    for (const key of keys) {
      delete texts()[prefix() + key];
    }
  },
  async allKeys() {
    const own = prefix();
    return Object.keys(texts())
      .filter((key) => key.startsWith(own))
      .map((key) => key.slice(own.length));
  },
};
