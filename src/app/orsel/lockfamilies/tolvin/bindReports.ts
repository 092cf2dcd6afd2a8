import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { OrselApiPath } from '@orsel/cloud/api/OrselApiPath';
import { getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { EventType } from '@orsel/foundation/constants/EventType';
import { locks } from '@orsel/foundation/constants/locks';
import { ApiCacheModel } from '@orsel/foundation/database/ApiCacheModel';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';

// Reports to the cloud that a lock has added this phone's key. The lock only appears in the account after
// this report. The lock informs the phone only once, so the report is stored before it is sent.

const { KEYSTORE, QEV } = locks.USE_LOCAL_KEY_TYPE;
/** Despite its name, this path is for adding a lock to the account. */
const REPORT_PATH = OrselApiPath.API_LOCK_OFFLINE_LONG_TIME;
const REFRESH = EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE;

/** Returns an empty string if the cloud doesn't know the key. Throws if the user signs out meanwhile. */
async function getAddedKeyId(lockSn: string): Promise<string> {
  const signInId = currentSignInId();
  // On Android, B3 locks add the older key from the phone's own key store, if there is one.
  const acceptsOldKey = isAndroid() && lockSn.startsWith(locks.LOCK_TYPE_B3_WITH_SN);
  // `false`: the ID is for the cloud, not for a lock.
  const hasOldKey =
    acceptsOldKey && (await PeripheralBleService.getInstance().getCertId(KEYSTORE, false));
  const keyId = await getKeyIdByConnectType(hasOldKey ? KEYSTORE : QEV);
  if (currentSignInId() !== signInId) {
    // The report must not be sent in the next user's session.
    throw new Error('The user has signed out');
  }
  return keyId;
}

/**
 * "waiting" means that the report is sent when the phone is online again. If the session has expired, this
 * throws, but the report is sent after the next sign-in.
 */
export async function submitBondLockInfo(lockSn: string): Promise<'sent' | 'waiting'> {
  if (!lockSn) {
    // Older locks don't send their serial number to the phone. They report to the cloud themselves.
    AppEventBus.emit(REFRESH);
    return 'sent';
  }
  // The phone is near the lock, so both are in the same time zone.
  saveLockTimeZone(lockSn);
  const settings = currentUserSettings();
  const signInId = currentSignInId();
  let keyId = '';
  await storeReport(lockSn, keyId).catch((error) =>
    Log_W('The report of a new lock could not be stored', error),
  );
  try {
    keyId = await getAddedKeyId(lockSn);
    if (!keyId) {
      throw new Error('The cloud knows no key of this phone');
    }
    await OrselAPI.BOND_SUBMIT_LOCK_INFO({ lockSn, keyId });
  } catch (error) {
    const hasExpired =
      error instanceof ApiException && error.code === ApiException.ERROR_HTTP_AUTH_EXPIRE;
    if (!(hasExpired || isUnanswered(error)) || currentSignInId() !== signInId) {
      throw error;
    }
    Log_W('The report of a new lock could not be sent yet', error);
    await storeReport(lockSn, keyId);
    settings.setCurrentLockSn(lockSn);
    if (hasExpired) {
      throw error;
    }
    return 'waiting';
  }
  if (currentSignInId() === signInId) {
    // If this fails, the report is sent again, which does no harm.
    await removeBondLockInfoApiCache(lockSn).catch((error) =>
      Log_W('The report of a new lock could not be deleted and will be sent again', error),
    );
  }
  settings.setCurrentLockSn(lockSn);
  AppEventBus.emit(REFRESH);
  return 'sent';
}

/** Only stores the report, because a phone on the lock's hotspot can't reach the cloud. */
export async function saveBondLockInfoApiCache(lockSn: string): Promise<'waiting'> {
  const settings = currentUserSettings();
  const signInId = currentSignInId();
  await storeReport(lockSn, '');
  const keyId = await getAddedKeyId(lockSn).catch((error) => {
    Log_W('The key for the report of a new lock could not be loaded yet', error);
    return '';
  });
  if (currentSignInId() !== signInId) {
    throw new Error('The user has signed out');
  }
  await storeReport(lockSn, keyId);
  settings.setCurrentLockSn(lockSn);
  return 'waiting';
}

/** Replaces an earlier report of the lock. A missing `keyId` is added when the report is sent. */
async function storeReport(lockSn: string, keyId: string): Promise<void> {
  const requests = DBUtils.getApiCacheHelper();
  const older = await findReports(lockSn);
  await requests.save(
    // '{}': no headers. 0: the main cloud. The last argument is the event to emit after the report is sent.
    new ApiCacheModel(
      REPORT_PATH,
      'POST',
      JSON.stringify({ lockSn, keyId }),
      '{}',
      0,
      new Date(),
      JSON.stringify({ EventType: REFRESH, data: true }),
    ),
  );
  for (const { id } of older) {
    await requests.delete(id);
  }
}

async function findReports(lockSn: string) {
  const stored = await DBUtils.getApiCacheHelper().getList();
  return stored.filter(
    ({ url, paramsData }) => url === REPORT_PATH && readSerial(paramsData) === lockSn,
  );
}

function readSerial(params: string | null): unknown {
  try {
    return parseJsonObject(params ?? '').lockSn;
  } catch {
    return undefined;
  }
}

/** Deletes the stored report of a lock. */
export async function removeBondLockInfoApiCache(lockSn: string): Promise<void> {
  for (const { id } of await findReports(lockSn)) {
    await DBUtils.getApiCacheHelper().delete(id);
  }
}

/** Returns undefined if the cloud doesn't know the key, which makes the report useless. */
export async function addMissingKeyId(
  url: string,
  params: Readonly<Record<string, unknown>>,
): Promise<Readonly<Record<string, unknown>> | undefined> {
  if (url !== REPORT_PATH || params.keyId) {
    return params;
  }
  const keyId = await getAddedKeyId(String(params.lockSn));
  return keyId ? { ...params, keyId } : undefined;
}
