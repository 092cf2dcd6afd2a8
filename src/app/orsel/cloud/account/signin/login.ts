import { locks } from '@orsel/foundation/constants/locks';
import { getBuildNumber } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { PhoneNumber } from '../../keys/keyService';
import { cacheKeyIdMap, getKeyIds } from '../../keys/phoneKeyIds';
import { JPushMessageManager } from '../../push/JPushMessageManager';
import { openDatabaseFor, saveCertInfo, setUserInfo } from '../userRecord';
import { textAccountLog as logStepIfAppReviewer } from './reviewAccount';
import type { SignInProgress, SignInResult } from './SignInProgress';
import { getAttemptId } from './SignInRequest';
import { countFailedAttempt, throwIfSignInBlocked } from './signInLimit';
import { signInWithKnownKey } from './signInWithKnownKey';
import { signInWithNewKey } from './signInWithNewKey';

const { QEV, KEYSTORE } = locks.USE_LOCAL_KEY_TYPE;

/**
 * Signs the user in with the SMS code that they entered. `shouldContinue` returns false if the user has
 * cancelled in the meantime. Then no session is saved, and the result is undefined.
 */
export async function login(
  number: PhoneNumber,
  code: string,
  progress: SignInProgress,
  shouldContinue: () => boolean = () => true,
) {
  await throwIfSignInBlocked();
  const lastAccount = await globalSettingDao.getLastAccount();
  try {
    const { abandoned } = progress;
    const attemptId = getAttemptId({ number, code });
    const result =
      abandoned?.attemptId === attemptId ? abandoned.result : await signIn(number, code, progress);
    if (!shouldContinue()) {
      progress.abandoned = { attemptId, result };
      return undefined;
    }
    if (lastAccount !== number.phoneNumber) {
      // The tapped notification was for the previous user.
      Config.getInstance().clearNoticeData();
    }
    saveSignIn(number, result, progress);
    if (progress.keyStoreCerts) {
      // Loads the IDs that the home screen needs for the device list. Not for new users: their certificates
      // aren't loaded yet, so this would delay the sign-in.
      await getKeyIds();
    }
    return result.response;
  } catch (error) {
    throw await countFailedAttempt(error);
  }
}

async function signIn(
  number: PhoneNumber,
  code: string,
  progress: SignInProgress,
): Promise<SignInResult> {
  logStepIfAppReviewer('login', 1, 'request the push address');
  const config = Config.getInstance();
  const request = {
    number,
    phone: {
      registrationId: await new JPushMessageManager().waitForRegistrationID(),
      deviceType: config.getPlatform(),
      version: getBuildNumber(),
    },
    code,
    // If no SMS was sent to the reviewer, there is no secret code. The fixed SMS code then takes its place.
    secretCode: progress.secretCode || (config.getIsTestAccount() ? settings.reviewLoginCode : ''),
    progress,
  };
  const { response, ...certificates } = await (progress.certInfo
    ? signInWithKnownKey(request, progress.certInfo)
    : signInWithNewKey(request));
  // The password of the user's key must not be stored.
  const { agentPwd: _, ...user } = response.data;
  const { cert, uid, did } = certificates.cert;
  logStepIfAppReviewer('login', 11, 'save the certificate');
  await PeripheralBleService.getInstance().saveCert(cert, uid, did);
  return { response: { ...response, data: user }, ...certificates };
}

/** Called last, so that a failed sign-in leaves no session on this phone. */
function saveSignIn(
  number: PhoneNumber,
  { response, cert, certInfo }: SignInResult,
  { keyStoreCerts }: SignInProgress,
) {
  const { phoneNumber: account, countryCode } = number;
  const { data: user } = response;
  logStepIfAppReviewer('login', 12, 'open the database');
  // Not awaited, because the first screen doesn't need the database.
  openDatabaseFor(user);
  setUserInfo({ ...user, account, countryCode });
  saveCertInfo(account, certInfo);
  // The first certificate in the cloud's list may belong to another phone.
  if (certInfo?.uid === cert.uid) {
    cacheKeyIdMap(QEV, Promise.resolve([certInfo]));
  }
  if (keyStoreCerts) {
    cacheKeyIdMap(KEYSTORE, keyStoreCerts);
  }
  globalSettingDao.setLastAccount(account, countryCode);
  globalSettingDao.setLoginAgainNewVersionApp(true);
  // Otherwise the new session could time out at once.
  globalSettingDao.setLastPressTime(Date.now());
}
