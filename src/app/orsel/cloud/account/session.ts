import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log_W } from '@orsel/foundation/log/Log';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { migrationUserData } from '@orsel/foundation/storage/StorageUtils';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { SystemModule } from '@platform/native/SystemModule';
import { OrselAPI } from '../api/OrselAPI';
import { SystemManager } from '../bridges/SystemManager';
import { initQEV, isKeyUsable } from '../keys/keyService';
import { markReviewAccount } from './signin/reviewAccount';
import { startSDK } from './startSDK';
import { openDatabaseFor, readCertInfo, readStoredUser } from './userRecord';

/** Finds out whether the user of the last run is still signed in, and gets their data ready. */
export async function isLogin(): Promise<boolean> {
  if (!(await globalSettingDao.getUserStorageDataMoved())) {
    globalSettingDao.setUserStorageDataMoved(await migrationUserData());
  }
  // Who last signed in with a version that didn't write this has no key in the key service.
  if (!(await globalSettingDao.getLoginAgainNewVersionApp())) {
    return false;
  }
  const account = await globalSettingDao.getLastAccount();
  const user = await readStoredUser(account);
  Config.getInstance().setUserInfo(user);
  if (user) {
    // An older version has kept the number without its country, which goes with the session.
    globalSettingDao.setLastCountryCode(user.countryCode);
  }
  if (await isIdleTooLong()) {
    signOutIdleUser();
    return false;
  }
  if (!user?.sessionId || !user.userPubKey || !user.keyLabel) {
    return false;
  }
  markReviewAccount(user.account);
  startSDK();
  // The first screen needs nothing of it, and is drawn meanwhile.
  openDatabaseFor(user);
  return true;
}

function signOutIdleUser() {
  const config = Config.getInstance();
  const session = config.getSessionId();
  clearCache();
  config.setUserInfo(null);
  endCloudSession(session);
}

/** True when the user has left the app alone for too long, and is signed out of the cloud. */
export async function checkSessionTimeout(): Promise<boolean> {
  if (!(await isIdleTooLong())) {
    return false;
  }
  endCloudSession(Config.getInstance().getSessionId());
  return true;
}

/** Nobody waits for the cloud: on this phone the session has ended, whatever it answers. */
function endCloudSession(session: string) {
  if (session) {
    OrselAPI.LOGOUT({}, session).catch((error) => Log_W('An idle session did not end', error));
  }
}

/** Counts as a touch itself, unless it comes too late: closing the app then saves no session. */
async function isIdleTooLong(): Promise<boolean> {
  const now = Date.now();
  const account = await globalSettingDao.getLastAccount();
  const period = await new UserSettingDao(account).getSessionPeriod();
  if (now - (await globalSettingDao.getLastPressTime()) > period) {
    return true;
  }
  globalSettingDao.setLastPressTime(now);
  return false;
}

/** Whether the user's key is still there, once they have been found signed in. */
export async function checkKeyLabelState(): Promise<boolean> {
  const config = Config.getInstance();
  const user = config.getUserInfo();
  const certInfo = await readCertInfo(config.getAccount());
  if (!user || !certInfo?.keyLabel) {
    return false;
  }
  await initQEV({ phoneNumber: user.account, countryCode: user.countryCode ?? '' });
  if (!(await isKeyUsable(certInfo.keyLabel, user.userId))) {
    return false;
  }
  if (isiOS()) {
    new SystemManager().setDeviceId(String(certInfo.deviceId));
  }
  return true;
}

export async function logout(): Promise<null> {
  await ignoreAlreadyDone(OrselAPI.LOGOUT(), BaseException.ERROR_HTTP_AUTH_EXPIRE);
  clearCache();
  return null;
}

/**
 * Without consent the user can't stay: the app closes, whoever waits for that. The next start asks for it,
 * also if signing out fails.
 */
export async function withdrawConsent(): Promise<void> {
  globalSettingDao.setPrivacy(false);
  await logout();
  SystemModule.exitApp();
}

/** For the sign-in screen to begin with. */
export async function getLastAccount(): Promise<string> {
  return (await globalSettingDao.getLastAccount()) || (await new SystemManager().getLastAccount());
}
