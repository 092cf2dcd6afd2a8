import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { KnownPhoneCert } from '../../api/answers/account';
import type { CaptchaResult } from '../../api/captchaPass';
import { OrselAPI } from '../../api/OrselAPI';
import { uploadLocalLang } from '../appLanguage';
import { checked } from '../checkValue';
import { initQEV, isKeyUsable, ownerOf, type PhoneNumber, phoneCerts } from '../keyService';
import { isReviewer, textAccountLog } from './reviewAccount';

/** What asking for a code finds out. The sign-in that follows goes by it. */
export class AccountFound {
  /** Goes back with the code from the SMS. */
  secretKey = '';
  /** The account's key; none for a new user, and for one who never had a key. */
  certInfo?: KnownPhoneCert;
  /** Otherwise the code restores the key first. */
  localKeyIsAvailable = false;
}

/** Has a code sent to the user, and gives the answer for the screen. */
export async function getVerifyCode(
  number: PhoneNumber,
  captchaResult: CaptchaResult | null,
  found: AccountFound,
) {
  if (await isKeyMissing(number, found)) {
    textAccountLog('getVerifyCode', 5, 'restore the key');
    // This code comes from the key service.
    await PeripheralBleService.getInstance().genRestoreCode(ownerOf(number));
    return { data: { code: '', restoreUserKey: true } };
  }
  textAccountLog('getVerifyCode', 6, 'tell the language');
  await uploadLocalLang(number, '');

  textAccountLog('getVerifyCode', 7, 'ask for a code');
  const request = await checked({ ...number, uuid: CommonUtils.uuid(), stmp: Date.now() });
  const answer = await (captchaResult
    ? OrselAPI.AUTHENTICATE_CODE_CAPTCHA({ ...request, captchaResult })
    : OrselAPI.AUTHENTICATE_CODE(request));
  found.secretKey = answer.data.secretCode;
  return answer;
}

/** Whether the user has a key that this phone doesn't hold. */
async function isKeyMissing(number: PhoneNumber, found: AccountFound): Promise<boolean> {
  textAccountLog('getVerifyCode', 1, 'look the account up');
  const { data: user } = await OrselAPI.GET_USER_INFO(await checked(number));
  if (user?.id === undefined) {
    return false;
  }
  textAccountLog('getVerifyCode', 2, 'look for its key');
  const [certInfo] = await phoneCerts(number);
  if (!certInfo?.keyLabel) {
    return false;
  }
  found.certInfo = certInfo;
  textAccountLog('getVerifyCode', 3, 'open the key service');
  await initQEV(number);
  textAccountLog('getVerifyCode', 4, 'check the key');
  const isUsable = await isKeyUsable(certInfo.keyLabel, user.id);
  found.localKeyIsAvailable = isUsable || isReviewer(number.phoneNumber);
  return !found.localKeyIsAvailable;
}
