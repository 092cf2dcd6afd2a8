import { Log_W } from '@orsel/foundation/log/Log';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { OrselAPI } from '../../api/OrselAPI';
import type { KnownPhoneCert } from '../../api/responses/account';
import { computeCheckValue } from '../../keys/checkValue';
import type { SignInResult } from './AccountLookup';
import { textAccountLog } from './reviewAccount';
import { type SignInRequest, signInWithCode } from './SignInRequest';

/** For an account whose key is in the key service; a phone that doesn't hold it gets it back. */
export async function signInWithKnownKey(
  request: SignInRequest,
  certInfo: KnownPhoneCert,
): Promise<SignInResult> {
  const deviceId = String(certInfo.deviceId);
  const { answer, restoredKey } = request.found.localKeyIsAvailable
    ? { answer: await signInWithCode(request, deviceId), restoredKey: '' }
    : await signInWithRestoredKey(request, certInfo, deviceId);
  textAccountLog('login', 4, 'bind the key store');
  const { phoneNumber } = request.number;
  const keyStore = PeripheralBleService.getInstance();
  await keyStore.initData(answer.data.userId, deviceId, restoredKey, phoneNumber);
  return { answer, cert: certInfo, certInfo };
}

/** The user's code goes to the key service. The cloud takes it as proof that the phone has the key. */
async function signInWithRestoredKey(
  { number, phone, code, found }: SignInRequest,
  { keyLabel, cipherTextKey }: KnownPhoneCert,
  deviceId: string,
) {
  const keyStore = PeripheralBleService.getInstance();
  // The cloud makes its own code meanwhile. Only the restored key can read it.
  const asking = OrselAPI.GET_LOGIN_CODE({ keyLabel });
  asking.catch((error) => Log_W('There is no code for the restored key', error));
  textAccountLog('login', 2, 'restore the key');
  const restoredKey = await found.restoredKey.redeem(code, () =>
    keyStore.restoreUserKey(code, cipherTextKey),
  );
  textAccountLog('login', 3, 'sign in');
  const loginCode = await keyStore.decryptData((await asking).data);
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
  const answer = await OrselAPI.LOGIN_USE_CODE({
    keyLabel,
    ...number,
    ...phone,
    deviceId,
    chkval,
  });
  return { answer, restoredKey };
}
