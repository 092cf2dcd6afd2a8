import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { KnownPhoneCert } from '../api/responses/account';
import { currentPhoneNumber, fetchPhoneCerts } from './keyService';

// The cloud has its own IDs for the keys of phones. A request for the device list includes them, so that the
// cloud returns the devices that this phone can open.

const { QEV, KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/** Maps the certificate ID of a phone key to the cloud's ID for the key. */
type KeyIds = ReadonlyMap<string, string>;

/** By key type: `QEV` or `KEYSTORE`. */
const keyIdMaps = new Map<number, Promise<KeyIds>>();
let lastResult = { keyIds: '', isComplete: false };

/** The last result of `getKeyIds`, or an empty string. */
export const lastKeyIds = (): string => lastResult.keyIds;

/** Returns the IDs of the account's keys of this type, for all phones. Caches them after a success. */
export function getKeyIdMap(keyType: number): Promise<KeyIds> {
  return (
    keyIdMaps.get(keyType) ?? cacheKeyIdMap(keyType, fetchPhoneCerts(currentPhoneNumber(), keyType))
  );
}

/** Caches the IDs from these certificates. */
export function cacheKeyIdMap(
  keyType: number,
  certs: Promise<readonly KnownPhoneCert[]>,
): Promise<KeyIds> {
  const keyIdMap = certs.then((rows) => new Map(rows.map(({ uid, keyId }) => [uid, keyId])));
  keyIdMaps.set(keyType, keyIdMap);
  onNextSignOut(clearKeyIds);
  keyIdMap.catch(() => {
    if (keyIdMaps.get(keyType) === keyIdMap) {
      keyIdMaps.delete(keyType);
    }
  });
  return keyIdMap;
}

/** Call this after the phone's keys have changed. */
export function clearKeyIds(): void {
  keyIdMaps.clear();
  lastResult = { keyIds: '', isComplete: false };
}

/**
 * Returns the cloud's ID for this phone's key, or an empty string if the phone has no key of this type or the
 * cloud doesn't know the key. `keyType` is the same as a card's `connectType`.
 */
export async function getKeyIdByConnectType(keyType: number): Promise<string> {
  const settings = currentUserSettings();
  // `false`: the ID is for the cloud, not for a lock.
  const certId = await PeripheralBleService.getInstance().getCertId(keyType, false);
  if (!certId) {
    return '';
  }
  try {
    const keyId = (await getKeyIdMap(keyType)).get(certId) ?? '';
    settings.setPhoneKeyId(certId, keyId);
    return keyId;
  } catch (error) {
    const storedKeyId = await settings.getPhoneKeyId(certId);
    if (storedKeyId) {
      return storedKeyId;
    }
    throw error;
  }
}

/**
 * Returns the IDs of both phone keys, each followed by a comma. If an ID is missing, the next call tries
 * again: without it, the device list doesn't contain the locks of that key.
 */
export async function getKeyIds(): Promise<string> {
  const previous = lastResult;
  if (previous.isComplete) {
    return previous.keyIds;
  }
  let isComplete = true;
  const ids = await Promise.all(
    [QEV, KEYSTORE].map((keyType) =>
      getKeyIdByConnectType(keyType).catch((error) => {
        Log_W('The ID of a phone key could not be loaded, type', keyType, error);
        isComplete = false;
        return '';
      }),
    ),
  );
  const keyIds = ids.map((id) => id && `${id},`).join('');
  if (lastResult === previous) {
    // Every signed-in user has a phone key, so an empty result is incomplete.
    lastResult = { keyIds, isComplete: isComplete && keyIds !== '' };
  }
  return keyIds;
}
