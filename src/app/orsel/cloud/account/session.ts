import { BaseException } from '@orsel/foundation/errors/BaseException';
import { Log_W } from '@orsel/foundation/log/Log';
import { ignoreAlreadyDone } from '@orsel/foundation/results/verifyOnFailure';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { migrationUserData } from '@orsel/foundation/storage/StorageUtils';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { SystemModule } from '@platform/native/SystemModule';
import { OrselAPI } from '../api/OrselAPI';
import { SystemManager } from '../bridges/SystemManager';
import { initQEV, isKeyUsable } from '../keys/keyService';
import { updateReviewerFlag } from './signin/reviewAccount';
import { startSDK } from './startSDK';
import { openDatabaseFor, readCertInfo, readStoredUser } from './userRecord';

/** Checks at app start whether the last user is still signed in, and loads their data. */
export async function isLogin(): Promise<boolean> {
  if (!(await globalSettingDao.getUserStorageDataMoved())) {
    globalSettingDao.setUserStorageDataMoved(await migrationUserData());
  }
  // False if the user last signed in with an old version, which created no key in the key service.
  if (!(await globalSettingDao.getLoginAgainNewVersionApp())) {
    return false;
  }
  const account = await globalSettingDao.getLastAccount();
  const user = await readStoredUser(account);
  Config.getInstance().setUserInfo(user);
  if (user) {
    // Older versions stored the country code only in the user record, which a sign-out deletes.
    globalSettingDao.setLastCountryCode(user.countryCode);
  }
  if (await isIdleTooLong()) {
    signOutIdleUser();
    return false;
  }
  if (!user?.sessionId || !user.userPubKey || !user.keyLabel) {
    return false;
  }
  updateReviewerFlag(user.account);
  startSDK();
  // Not awaited, because the first screen doesn't need the database.
  openDatabaseFor(user);
  return true;
}

function signOutIdleUser() {
  const config = Config.getInstance();
  const session = config.getSessionId();
  clearCache();
  // `clearCache` leaves the user info in memory.
  config.setUserInfo(null);
  endCloudSession(session);
}

/**
 * Ends the cloud session and returns true if the user was idle for too long. The caller then signs out on the
 * phone.
 */
export async function checkSessionTimeout(): Promise<boolean> {
  if (!(await isIdleTooLong())) {
    return false;
  }
  endCloudSession(Config.getInstance().getSessionId());
  return true;
}

/** Doesn't wait for the response, because the session on this phone ends in any case. */
function endCloudSession(session: string) {
  if (session) {
    OrselAPI.LOGOUT({}, session).catch((error) =>
      Log_W('An idle session could not be ended', error),
    );
  }
}

/**
 * True if the last touch was too long ago. Otherwise restarts the idle timeout. After a timeout the stored
 * time stays, so that the next app start detects the timeout too.
 */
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

/** True if the signed-in user's key is still usable on this phone. */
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
  const signInId = currentSignInId();
  await ignoreAlreadyDone(OrselAPI.LOGOUT(), BaseException.ERROR_HTTP_AUTH_EXPIRE);
  // The session may have ended during the request, and the next user may have signed in.
  if (currentSignInId() === signInId) {
    clearCache(); // signs out on this phone
  }
  return null;
}

/** Signs the user out and closes the app. The next start prompts for consent, even if signing out fails. */
export async function withdrawConsent(): Promise<void> {
  globalSettingDao.setPrivacy(false);
  await logout();
  SystemModule.exitApp();
}

/** Returns the phone number that the sign-in screen shows at first. */
export async function getLastAccount(): Promise<string> {
  return (await globalSettingDao.getLastAccount()) || (await new SystemManager().getLastAccount());
}
