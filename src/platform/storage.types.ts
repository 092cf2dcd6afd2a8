/**
 * Texts by key, private to the app and encrypted on the phone. Operations take effect in the order
 * in which they are issued, also when nobody waits for them.
 */
export interface KeyValueStorage {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  removeMany(keys: readonly string[]): Promise<void>;
  allKeys(): Promise<string[]>;
}
