import { Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { OrselAPI } from '../../api/OrselAPI';
import type { KnownPhoneCert } from '../../api/responses/account';
import { computeCheckValue } from '../../keys/checkValue';
import { textAccountLog as logStepIfAppReviewer } from './reviewAccount';
import type { SignInResult } from './SignInProgress';
import { type SignInRequest, signInWithCode } from './SignInRequest';

/** Signs in a user who has a key in the key service. Restores the key if this phone doesn't have it. */
export async function signInWithKnownKey(
  request: SignInRequest,
  certInfo: KnownPhoneCert,
): Promise<SignInResult> {
  const deviceId = String(certInfo.deviceId);
  const { response, restoredKey } = request.progress.localKeyIsAvailable
    ? { response: await signInWithCode(request, deviceId), restoredKey: '' }
    : await signInWithRestoredKey(request, certInfo, deviceId);
  logStepIfAppReviewer('login', 4, 'bind the key store');
  const { phoneNumber } = request.number;
  const keyStore = PeripheralBleService.getInstance();
  await keyStore.initData(response.data.userId, deviceId, restoredKey, phoneNumber);
  return { response, cert: certInfo, certInfo };
}

/**
 * The key service restores the key with the user's SMS code. Then the phone proves to the cloud that it has
 * the key.
 */
async function signInWithRestoredKey(
  { number, phone, code, progress }: SignInRequest,
  { keyLabel, cipherTextKey }: KnownPhoneCert,
  deviceId: string,
) {
  const keyStore = PeripheralBleService.getInstance();
  // Requested early, to save time.
  const loginCodeRequest = OrselAPI.GET_LOGIN_CODE({ keyLabel });
  loginCodeRequest.catch((error) =>
    Log_W('The code for the restored key could not be loaded', error),
  );
  logStepIfAppReviewer('login', 2, 'restore the key');
  const restoredKey = await progress.restoredKeyExchange.redeem(code, () =>
    keyStore.restoreUserKey(code, cipherTextKey),
  );
  logStepIfAppReviewer('login', 3, 'sign in');
  const loginCode = await keyStore.decryptData((await loginCodeRequest).data);
  const { phoneNumber, countryCode } = number;
  const { deviceType, version } = phone;
  const chkval = await computeCheckValue(
    keyLabel,
    loginCode,
    phoneNumber,
    countryCode,
    deviceId,
    deviceType,
    version,
  );
  const response = await OrselAPI.LOGIN_USE_CODE({
    keyLabel,
    ...number,
    ...phone,
    deviceId,
    chkval,
  });
  return { response, restoredKey };
}
