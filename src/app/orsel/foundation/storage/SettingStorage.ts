import {
  readStorage,
  readStorageForString,
  writeStorage,
  writeStorageForString,
} from './StorageUtils';
import type { StoredSetting } from './StoredSetting';

/** Reads and writes settings whose keys all begin with the same prefix. Reading never fails. */
export class SettingStorage {
  constructor(protected readonly prefix = '') {}

  /** `tail` ends the key of a setting that has many values, one for each lock, version or model. */
  protected async read<T>(
    { key, defaultValue, typeExample, format }: StoredSetting<T>,
    tail = '',
  ): Promise<T> {
    const fullKey = this.prefix + key + tail;
    const stored = await (format === 'text' ? readStorageForString(fullKey) : readStorage(fullKey));
    if (
      stored === null ||
      (stored === '' && format !== 'text') ||
      !hasSameType(stored, typeExample)
    ) {
      return defaultValue;
    }
    return (format === 'integer' ? wholeNumber(stored) : stored) as T;
  }

  protected write<T>({ key, format }: StoredSetting<T>, value: T, tail = ''): void {
    const fullKey = this.prefix + key + tail;
    if (format === 'text') {
      writeStorageForString(fullKey, String(value));
    } else {
      writeStorage(fullKey, value);
    }
  }
}

/** 0 for what is none: a damaged value may be a record that can't even be converted. */
const wholeNumber = (stored: unknown) =>
  typeof stored === 'object' ? 0 : Math.trunc(Number(stored)) || 0;

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value);

/** A list has to hold what the other one holds. */
function hasSameType(value: unknown, like: unknown): boolean {
  if (Array.isArray(value) && Array.isArray(like)) {
    return like.length === 0 || value.every((entry) => hasSameType(entry, like[0]));
  }
  return like === null || kindOf(value) === kindOf(like);
}
