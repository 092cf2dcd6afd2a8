import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { KnownPhoneCert } from '../../api/answers/account';
import { OrselAPI } from '../../api/OrselAPI';
import { checkValue } from '../../keys/checkValue';
import type { SignedIn } from './AccountFound';
import { textAccountLog } from './reviewAccount';
import { type SignInRequest, signInWithCode } from './SignInRequest';

/** For an account whose key is in the key service; a phone that doesn't hold it gets it back. */
export async function signInWithKnownKey(
  request: SignInRequest,
  certInfo: KnownPhoneCert,
): Promise<SignedIn> {
  const deviceId = String(certInfo.deviceId);
  const { localKeyIsAvailable, restoredKey: restoring } = request.found;
  const keyStore = PeripheralBleService.getInstance();
  let restoredKey = '';
  if (!localKeyIsAvailable) {
    textAccountLog('login', 2, 'restore the key');
    restoredKey = await restoring.give(request.code, () =>
      keyStore.restoreUserKey(request.code, certInfo.cipherTextKey),
    );
  }
  textAccountLog('login', 3, 'sign in');
  const answer = await (localKeyIsAvailable
    ? signInWithCode(request, deviceId)
    : signInWithRestoredKey(request, certInfo.keyLabel, deviceId));
  textAccountLog('login', 4, 'bind the key store');
  const { phoneNumber } = request.number;
  await keyStore.initData(answer.data.userId, deviceId, restoredKey, phoneNumber);
  return { answer, cert: certInfo, certInfo };
}

/** The user's code went to the key service. The cloud takes it as proof that the phone has the key. */
async function signInWithRestoredKey(
  { number, phone }: SignInRequest,
  keyLabel: string,
  deviceId: string,
) {
  const { data } = await OrselAPI.GET_LOGIN_CODE({ keyLabel });
  const loginCode = await PeripheralBleService.getInstance().decryptData(data);
  const { phoneNumber, countryCode } = number;
  const { deviceType, version } = phone;
  const chkval = await checkValue(
    keyLabel,
    loginCode,
    phoneNumber,
    countryCode,
    deviceId,
    deviceType,
    version,
  );
  return OrselAPI.LOGIN_USE_CODE({ keyLabel, ...number, ...phone, deviceId, chkval });
}
