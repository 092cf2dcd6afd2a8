import { OrselAPI } from '@orsel/cloud/api/OrselAPI';
import { OrselApiPath } from '@orsel/cloud/api/OrselApiPath';
import { getKeyIdByConnectType } from '@orsel/cloud/keys/phoneKeyIds';
import { isUnanswered } from '@orsel/cloud/rest/unanswered';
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

// A lock has taken this phone's key, and the cloud learns which one. Until it has, the lock is missing
// in the account, and a lock tells only once: the report lies among the stored requests from the start,
// whatever stops the app or the network in between.

const { KEYSTORE, QEV } = locks.USE_LOCAL_KEY_TYPE;
const PATH = OrselApiPath.API_LOCK_OFFLINE_LONG_TIME;
const REFRESH = EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE;

/** Empty when the cloud knows no key of this phone that the lock could have taken. */
async function keyIdFor(lockSn: string): Promise<string> {
  const takesOldKeys = isAndroid() && lockSn.startsWith(locks.LOCK_TYPE_B3_WITH_SN);
  const hasOldKey =
    takesOldKeys && (await PeripheralBleService.getInstance().getCertId(KEYSTORE, false));
  return getKeyIdByConnectType(hasOldKey ? KEYSTORE : QEV);
}

/**
 * "waiting": the lock is missing in the account until the phone has a network again. When the session has
 * ended that is a failure, and the report waits until the user has signed in again.
 */
export async function submitBondLockInfo(lockSn: string): Promise<'sent' | 'waiting'> {
  if (!lockSn) {
    // Older locks don't tell their serial: they report themselves.
    AppEventBus.emit(REFRESH);
    return 'sent';
  }
  saveLockTimeZone(lockSn);
  const settings = currentUserSettings();
  const signInId = currentSignInId();
  let keyId = '';
  await storeReport(lockSn, keyId).catch((error) =>
    Log_W('The report of a new lock has to go out at once', error),
  );
  try {
    keyId = await keyIdFor(lockSn);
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
    Log_W('The report of a new lock waits', error);
    await storeReport(lockSn, keyId);
    settings.setCurrentLockSn(lockSn);
    if (hasExpired) {
      throw error;
    }
    return 'waiting';
  }
  if (currentSignInId() === signInId) {
    // Sent once more, it would do no harm.
    await removeBondLockInfoApiCache(lockSn).catch((error) =>
      Log_W('The report of a new lock goes out again', error),
    );
  }
  settings.setCurrentLockSn(lockSn);
  AppEventBus.emit(REFRESH);
  return 'sent';
}

/** For a phone that is on the lock's own network and can't reach the cloud. */
export async function saveBondLockInfoApiCache(lockSn: string): Promise<'waiting'> {
  const settings = currentUserSettings();
  const signInId = currentSignInId();
  await storeReport(lockSn, '');
  const keyId = await keyIdFor(lockSn).catch((error) => {
    Log_W('The report of a new lock gets its key when it is sent', error);
    return '';
  });
  if (currentSignInId() !== signInId) {
    throw new Error('The user has signed out');
  }
  await storeReport(lockSn, keyId);
  settings.setCurrentLockSn(lockSn);
  return 'waiting';
}

async function storeReport(lockSn: string, keyId: string): Promise<void> {
  const requests = DBUtils.getApiCacheHelper();
  const older = await reportsOf(lockSn);
  await requests.save(
    new ApiCacheModel(
      PATH,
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

async function reportsOf(lockSn: string) {
  const stored = await DBUtils.getApiCacheHelper().getList();
  return stored.filter(({ url, paramsData }) => url === PATH && serialIn(paramsData) === lockSn);
}

function serialIn(params: string | null): unknown {
  try {
    return parseJsonObject(params ?? '').lockSn;
  } catch {
    // It can't be this lock's, and goes when the requests are sent.
    return undefined;
  }
}

/** The lock has forgotten this phone before the cloud heard of it. */
export async function removeBondLockInfoApiCache(lockSn: string): Promise<void> {
  for (const { id } of await reportsOf(lockSn)) {
    await DBUtils.getApiCacheHelper().delete(id);
  }
}

/** What is still missing in a stored report; undefined when the cloud would have no use for it. */
export async function completedReport(
  url: string,
  params: Readonly<Record<string, unknown>>,
): Promise<Readonly<Record<string, unknown>> | undefined> {
  if (url !== PATH || params.keyId) {
    return params;
  }
  const keyId = await keyIdFor(String(params.lockSn));
  return keyId ? { ...params, keyId } : undefined;
}
