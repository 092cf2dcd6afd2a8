import { currentWorld } from './simulated/world';
import type { KeyValueStorage } from './storage.types';

/** For Node, which has no `localStorage`. */
const memory: Record<string, string> = {};

// Each simulated world has its own storage.
const worldPrefix = () => `${currentWorld().id}/`;
const values = (): Record<string, string> =>
  typeof document === 'undefined' ? memory : globalThis.localStorage;

export const storage: KeyValueStorage = {
  async get(key) {
    return values()[worldPrefix() + key] ?? null;
  },
  async set(key, text) {
    values()[worldPrefix() + key] = text;
  },
  async remove(key) {
    delete values()[worldPrefix() + key];
  },
  async removeMany(keys) {
    for (const key of keys) {
      delete values()[worldPrefix() + key];
    }
  },
  async allKeys() {
    const prefix = worldPrefix();
    return Object.keys(values())
      .filter((key) => key.startsWith(prefix))
      .map((key) => key.slice(prefix.length));
  },
};
