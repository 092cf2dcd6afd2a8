import { storage } from '@platform/storage';
import { Log_W } from '../log/Log';
import { CommonUtils } from '../utils/CommonUtils';
import { isEncryptedAccount } from './encryptedAccount';
import { userSettings } from './userSettings';

/** Returns null if there is no value, or if it can't be read or parsed. */
export async function readStorage(key: string): Promise<unknown> {
  const text = await readStorageForString(key);
  try {
    return text === null ? null : JSON.parse(text);
  } catch (error) {
    Log_W("StorageUtils: a stored value isn't valid JSON", errorName(error));
    return null;
  }
}

export async function readStorageForString(key: string): Promise<string | null> {
  try {
    return await storage.get(key);
  } catch (error) {
    Log_W('StorageUtils: a value could not be read', error);
    return null;
  }
}

/** Doesn't wait for the write. Storage operations run in order, so a later read returns this value. */
export function writeStorage(key: string, value: unknown): void {
  writeStorageForString(key, JSON.stringify(value ?? null));
}

export function writeStorageForString(key: string, text: string): void {
  writeStorageForStringV2(key, text).catch((error) => {
    Log_W('StorageUtils: a value could not be stored', error);
  });
}

/** Unlike `writeStorageForString`, resolves once the text is stored, and rejects on failure. */
export function writeStorageForStringV2(key: string, text: string): Promise<void> {
  return storage.set(key, text);
}

export async function getAllKeys(): Promise<string[]> {
  try {
    return await storage.allKeys();
  } catch (error) {
    Log_W('StorageUtils: the keys could not be read', error);
    return [];
  }
}

export async function removeDataWithKeys(keys: readonly string[]): Promise<void> {
  try {
    await storage.removeMany(keys);
  } catch (error) {
    Log_W('StorageUtils: values could not be removed', error);
  }
}

/** A parser error's message may quote secrets from the text, so only its name is logged. */
const errorName = (error: unknown) => (error instanceof Error ? error.name : '');

/** `PWD_FREE_ENABLE` has always had the encrypted account in its key, so it needs no migration. */
const { PWD_FREE_ENABLE, ...settingsToMigrate } = userSettings;

/**
 * In older versions, the keys of user settings began with the plain phone number. Moves these values to keys
 * with the encrypted account. Returns false if any value could not be moved; the next app start then tries
 * again.
 */
export async function migrationUserData(): Promise<boolean> {
  try {
    let isComplete = true;
    for (const key of await storage.allKeys()) {
      const newKey = toMigratedKey(key);
      isComplete = (newKey === null || (await moveValue(key, newKey))) && isComplete;
    }
    return isComplete;
  } catch (error) {
    Log_W('StorageUtils: the keys could not be read', error);
    return false;
  }
}

/** Returns null if the key needs no migration. */
function toMigratedKey(key: string): string | null {
  const setting = Object.values(settingsToMigrate).find((each) => key.includes(each.key));
  if (!setting) {
    return null;
  }
  const end = key.indexOf(setting.key);
  const account = key.slice(0, end);
  // Without an account, `encryptAccount` returns null, so migrated keys begin with "null".
  const isMoved = account === 'null' || isEncryptedAccount(account);
  return isMoved ? null : `${CommonUtils.encryptAccount(account)}${key.slice(end)}`;
}

async function moveValue(oldKey: string, newKey: string): Promise<boolean> {
  try {
    const text = await storage.get(oldKey);
    // An existing value is newer: it was written after an interrupted migration.
    if (text !== null && (await storage.get(newKey)) === null) {
      await storage.set(newKey, text);
    }
    await storage.remove(oldKey);
    return true;
  } catch (error) {
    Log_W('StorageUtils: a setting of an older version could not be migrated', error);
    return false;
  }
}
