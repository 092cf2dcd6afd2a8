import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { CaptchaResult } from '../../api/captchaFields';
import { OrselAPI } from '../../api/OrselAPI';
import { withCheckValue } from '../../keys/checkValue';
import {
  fetchPhoneCerts,
  initQEV,
  isKeyUsable,
  type PhoneNumber,
  toKeyServiceAccount,
} from '../../keys/keyService';
import { uploadLocalLang } from '../appLanguage';
import { fetchUserId } from '../fetchUserId';
import { isReviewAccount, textAccountLog as logStepIfAppReviewer } from './reviewAccount';
import type { SignInProgress } from './SignInProgress';

interface SentCode {
  /** Usually missing. Otherwise the sign-in screen fills it in. */
  readonly code?: string | null;
  /** True if the code restores the user's key on this phone. */
  readonly restoreUserKey?: boolean;
}

/** Requests an SMS code for the user. */
export async function getVerifyCode(
  number: PhoneNumber,
  captchaResult: CaptchaResult | null,
  progress: SignInProgress,
): Promise<SentCode> {
  logStepIfAppReviewer('getVerifyCode', 1, 'upload the language');
  const languageUpload = uploadLocalLang(number, ''); // there is no session yet
  languageUpload.catch((error) => Log_W("The app's language could not be uploaded", error));
  if (await isKeyMissing(number, progress)) {
    logStepIfAppReviewer('getVerifyCode', 6, 'restore the key');
    // The key service sends this code.
    await PeripheralBleService.getInstance().genRestoreCode(toKeyServiceAccount(number));
    return { restoreUserKey: true };
  }
  // The cloud needs the language for the SMS.
  await languageUpload;

  logStepIfAppReviewer('getVerifyCode', 7, 'request a code');
  const request = await withCheckValue({ ...number, uuid: CommonUtils.uuid(), stmp: Date.now() });
  const { data } = await (captchaResult
    ? OrselAPI.AUTHENTICATE_CODE_CAPTCHA({ ...request, captchaResult })
    : OrselAPI.AUTHENTICATE_CODE(request));
  progress.secretCode = data.secretCode;
  return { code: data.code };
}

/** Fills `progress`. Returns true if the user has a key, but not on this phone. */
async function isKeyMissing(number: PhoneNumber, progress: SignInProgress): Promise<boolean> {
  logStepIfAppReviewer('getVerifyCode', 2, 'look up the account');
  const userId = await fetchUserId(number);
  if (userId === undefined) {
    return false;
  }
  progress.isRegistered = true;
  logStepIfAppReviewer('getVerifyCode', 3, 'look up the key');
  // Loaded early for the home screen.
  progress.keyStoreCerts = fetchPhoneCerts(number, locks.USE_LOCAL_KEY_TYPE.KEYSTORE);
  progress.keyStoreCerts.catch((error) =>
    Log_W('The key store certificates could not be loaded early', error),
  );
  const [certInfo] = await fetchPhoneCerts(number);
  if (!certInfo?.keyLabel) {
    return false;
  }
  progress.certInfo = certInfo;
  logStepIfAppReviewer('getVerifyCode', 4, 'open the key service');
  await initQEV(number);
  logStepIfAppReviewer('getVerifyCode', 5, 'check the key');
  const isUsable = await isKeyUsable(certInfo.keyLabel, userId);
  // App store reviewers can't receive the SMS that restores the key, so they sign in without it.
  progress.localKeyIsAvailable = isUsable || isReviewAccount(number.phoneNumber);
  return !progress.localKeyIsAvailable;
}
