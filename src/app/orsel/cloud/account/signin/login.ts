import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { getBuildNumber } from '@orsel/foundation/screen/PlatformUtils';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { PhoneNumber } from '../../keys/keyService';
import { JPushMessageManager } from '../../push/JPushMessageManager';
import { keepCertInfo, setUserInfo } from '../userRecord';
import type { AccountFound } from './AccountFound';
import { countedFailure, refuseWhileLocked } from './lockOut';
import { textAccountLog } from './reviewAccount';
import type { SignedIn } from './SignInRequest';
import { signInWithKnownKey } from './signInWithKnownKey';
import { signInWithNewKey } from './signInWithNewKey';

/** Signs the user in with the code that they typed, and gives the cloud's answer. */
export async function login(number: PhoneNumber, code: string, found: AccountFound) {
  await refuseWhileLocked();
  try {
    const signedIn = await signIn(number, code, found);
    await keepSignedIn(number, signedIn);
    return signedIn.answer;
  } catch (failure) {
    throw await countedFailure(failure);
  }
}

async function signIn(number: PhoneNumber, code: string, found: AccountFound): Promise<SignedIn> {
  textAccountLog('login', 1, 'ask for the push address');
  const config = Config.getInstance();
  const request = {
    number,
    phone: {
      registrationId: await new JPushMessageManager().getRegistrationID(),
      deviceType: config.getPlatform(),
      version: getBuildNumber(),
    },
    code,
    secretCode: found.secretKey || (config.getIsTestAccount() ? settings.reviewLoginCode : ''),
    found,
  };
  const { answer, ...key } = await (found.certInfo
    ? signInWithKnownKey(request, found.certInfo)
    : signInWithNewKey(request));
  // The password guards the user's key and has done its work.
  const { agentPwd: _, ...user } = answer.data;
  return { answer: { ...answer, data: user }, ...key };
}

/** Last of all, so that a sign-in that fails leaves no user behind. */
async function keepSignedIn(number: PhoneNumber, { answer, cert, certInfo }: SignedIn) {
  const { phoneNumber: account, countryCode } = number;
  const { data: user } = answer;
  textAccountLog('login', 11, 'save the certificate');
  await PeripheralBleService.getInstance().saveCert(cert.cert, cert.uid, cert.did);
  textAccountLog('login', 12, 'open the database');
  await DBUtils.init(String(user.userId));
  setUserInfo({ ...user, account, countryCode });
  keepCertInfo(account, certInfo);
  globalSettingDao.setLastAccount(account);
  globalSettingDao.setLoginAgainNewVersionApp(true);
  // The last touch may be one that came too late.
  globalSettingDao.setLastPressTime(Date.now());
}
