/**
 * Key-value store for strings, private to the app and encrypted on the phone. Operations run in the order of
 * the calls, even if they aren't awaited.
 */
export interface KeyValueStorage {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  removeMany(keys: readonly string[]): Promise<void>;
  allKeys(): Promise<string[]>;
}
