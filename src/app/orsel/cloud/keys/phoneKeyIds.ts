import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { KnownPhoneCert } from '../api/responses/account';
import { currentPhoneNumber, fetchPhoneCerts } from './keyService';

// The cloud has ids of its own for the keys of phones. With them it tells which devices this phone
// can open.

const { QEV, KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/** By the id of the key's certificate. */
type KeyIds = ReadonlyMap<string, string>;

/** By the type of the keys. */
const known = new Map<number, Promise<KeyIds>>();
let found = { keyIds: '', isComplete: false };

/** What the last `getKeyIds` found, for whoever can't wait; empty before. */
export const cachedKeyIds = (): string => found.keyIds;

/** Asked for once, unless that fails. */
export function getKeyIdMap(keyType: number): Promise<KeyIds> {
  return known.get(keyType) ?? cacheKeyIds(keyType, fetchPhoneCerts(currentPhoneNumber(), keyType));
}

/** For a sign-in, which has asked for the certificates on its way. */
export function cacheKeyIds(
  keyType: number,
  certs: Promise<readonly KnownPhoneCert[]>,
): Promise<KeyIds> {
  const ids = certs.then((rows) => new Map(rows.map(({ uid, keyId }) => [uid, keyId])));
  known.set(keyType, ids);
  onSignOut(clearKeyIds);
  ids.catch(() => {
    if (known.get(keyType) === ids) {
      known.delete(keyType);
    }
  });
  return ids;
}

/** For when the phone's keys have changed. */
export function clearKeyIds(): void {
  known.clear();
  found = { keyIds: '', isComplete: false };
}

/** Empty when the phone has no key of this type that the cloud knows. */
export async function getKeyIdByConnectType(keyType: number): Promise<string> {
  const certId = await PeripheralBleService.getInstance().getCertId(keyType, false);
  return (certId && (await getKeyIdMap(keyType)).get(certId)) || '';
}

/**
 * All that could be found out, each followed by a comma. After a failure the next caller asks anew:
 * half a list hides the locks of the other key.
 */
export async function getKeyIds(): Promise<string> {
  const before = found;
  if (before.isComplete) {
    return before.keyIds;
  }
  let isComplete = true;
  const ids = await Promise.all(
    [QEV, KEYSTORE].map((keyType) =>
      getKeyIdByConnectType(keyType).catch((error) => {
        Log_W('No id for the phone key of type', keyType, error);
        isComplete = false;
        return '';
      }),
    ),
  );
  const keyIds = ids.map((id) => id && `${id},`).join('');
  if (found === before) {
    found = { keyIds, isComplete: isComplete && keyIds !== '' };
  }
  return keyIds;
}
