import {
  readStorage,
  readStorageForString,
  writeStorage,
  writeStorageForString,
} from './StorageUtils';
import type { StoredSetting } from './StoredSetting';

/** Reads and writes settings whose keys share a prefix. Reading never throws. */
export class SettingStorage {
  constructor(protected readonly prefix = '') {}

  /** `suffix` is appended to the key, for settings with one value per lock, version or model. */
  protected async read<T>(
    { key, defaultValue, typeExample, format }: StoredSetting<T>,
    suffix = '',
  ): Promise<T> {
    const fullKey = this.prefix + key + suffix;
    const stored = await (format === 'text' ? readStorageForString(fullKey) : readStorage(fullKey));
    if (
      stored === null ||
      (stored === '' && format !== 'text') ||
      !hasSameType(stored, typeExample)
    ) {
      return defaultValue;
    }
    return (format === 'integer' ? toInteger(stored) : stored) as T;
  }

  protected write<T>({ key, format }: StoredSetting<T>, value: T, suffix = ''): void {
    const fullKey = this.prefix + key + suffix;
    if (format === 'text') {
      writeStorageForString(fullKey, String(value));
    } else {
      writeStorage(fullKey, value);
    }
  }
}

/** Returns 0 if the value is not a number. `Number` throws for some objects. */
const toInteger = (stored: unknown) =>
  typeof stored === 'object' ? 0 : Math.trunc(Number(stored)) || 0;

const typeName = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value);

/** In lists, each entry must match the first entry of `example`. */
function hasSameType(value: unknown, example: unknown): boolean {
  if (Array.isArray(value) && Array.isArray(example)) {
    return example.length === 0 || value.every((entry) => hasSameType(entry, example[0]));
  }
  return example === null || typeName(value) === typeName(example);
}
