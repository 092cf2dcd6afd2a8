import { storage } from '@platform/storage';
import { Log_W } from '../log/Log';
import { CommonUtils } from '../utils/CommonUtils';
import { isEncryptedAccount } from './encryptedAccount';
import { userSettings } from './userSettings';

/** The stored value; null when there is none, when it is no JSON, and when it can't be read. */
export async function readStorage(key: string): Promise<unknown> {
  const text = await readStorageForString(key);
  try {
    return text === null ? null : JSON.parse(text);
  } catch (error) {
    Log_W('StorageUtils: a stored value is no JSON', failureName(error));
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

/** Returns at once. The store keeps its order, so a later read sees the value. */
export function writeStorage(key: string, value: unknown): void {
  writeStorageForString(key, JSON.stringify(value ?? null));
}

export function writeStorageForString(key: string, text: string): void {
  writeStorageForStringV2(key, text).catch((error) => {
    Log_W('StorageUtils: a value could not be stored', error);
  });
}

/** Unlike the others it can be waited for, and fails when the store does. */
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

/** The message of a parser quotes the text, which may be secret. */
const failureName = (failure: unknown) => (failure instanceof Error ? failure.name : '');

/** The password-free setting is younger than the encrypted keys. */
const { PWD_FREE_ENABLE, ...settingsOfOldVersions } = userSettings;

/**
 * Older versions began the keys of an account's settings with the plain mobile number. Moves them
 * under the encrypted account, and tells whether all are moved: a run that broke off or left a key
 * behind is made again at the next start.
 */
export async function migrationUserData(): Promise<boolean> {
  try {
    let clean = true;
    for (const key of await storage.allKeys()) {
      const newKey = encryptedKey(key);
      clean = (newKey === null || (await moveValue(key, newKey))) && clean;
    }
    return clean;
  } catch (error) {
    Log_W('StorageUtils: the keys could not be read', error);
    return false;
  }
}

/** Null for a key that is no account's, or has been moved. */
function encryptedKey(key: string): string | null {
  const setting = Object.values(settingsOfOldVersions).find((each) => key.includes(each.key));
  if (!setting) {
    return null;
  }
  const end = key.indexOf(setting.key);
  const account = key.slice(0, end);
  // Without an account the moved key begins with "null".
  const isMoved = account === 'null' || isEncryptedAccount(account);
  return isMoved ? null : `${CommonUtils.encryptAccount(account)}${key.slice(end)}`;
}

async function moveValue(oldKey: string, newKey: string): Promise<boolean> {
  try {
    const text = await storage.get(oldKey);
    // What stands there already is newer: it was written since a run that broke off.
    if (text !== null && (await storage.get(newKey)) === null) {
      await storage.set(newKey, text);
    }
    await storage.remove(oldKey);
    return true;
  } catch (error) {
    Log_W('StorageUtils: a setting of an older version could not be moved', error);
    return false;
  }
}
