import type { Setting } from './Setting';
import {
  readStorage,
  readStorageForString,
  writeStorage,
  writeStorageForString,
} from './StorageUtils';

/** Reads and writes settings whose keys all begin with the same prefix. Reading never fails. */
export class SettingStore {
  constructor(private readonly prefix = '') {}

  /** `tail` ends the key of a setting that has many values, one for each lock, version or model. */
  protected async read<T>({ key, initial, form }: Setting<T>, tail = ''): Promise<T> {
    const fullKey = this.prefix + key + tail;
    const stored = await (form === 'text' ? readStorageForString(fullKey) : readStorage(fullKey));
    if (stored === null || (stored === '' && form !== 'text')) {
      return initial;
    }
    // It was written through the same row of the table.
    return (form === 'integer' ? Math.trunc(Number(stored)) || 0 : stored) as T;
  }

  protected write<T>({ key, form }: Setting<T>, value: T, tail = ''): void {
    const fullKey = this.prefix + key + tail;
    if (form === 'text') {
      writeStorageForString(fullKey, String(value));
    } else {
      writeStorage(fullKey, value);
    }
  }
}
