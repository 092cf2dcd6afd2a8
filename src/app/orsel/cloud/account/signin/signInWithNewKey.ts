import { locks } from '@orsel/foundation/constants/locks';
import { Log_W } from '@orsel/foundation/log/Log';
import { verifyOnFailure } from '@orsel/foundation/results/verifyOnFailure';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { UserKey } from '@platform/native/PeripheralBleModule';
import { D1_API } from '../../api/D1_API';
import { OrselAPI } from '../../api/OrselAPI';
import type { PhoneCert, UserRecord } from '../../api/responses/account';
import { SystemManager } from '../../bridges/SystemManager';
import { fetchPhoneCerts, initQEV, toKeyServiceAccount } from '../../keys/keyService';
import { textAccountLog as logStepIfAppReviewer } from './reviewAccount';
import type { SignInResult } from './SignInProgress';
import { type SignInRequest, signInWithCode } from './SignInRequest';

/**
 * Signs in a user without a phone key, such as a new user. Creates the key, or takes over the one that the
 * cloud has created.
 */
export async function signInWithNewKey(request: SignInRequest): Promise<SignInResult> {
  const { number, progress } = request;
  const deviceId = await new SystemManager().getDeviceId();
  logStepIfAppReviewer('login', 5, 'open the key service');
  // The key service requires an account. A new user gets one by signing in, so the service opens after that.
  const keyServiceSession = progress.isRegistered ? initQEV(number) : undefined;
  keyServiceSession?.catch((error) => Log_W('The key service could not be opened', error));
  logStepIfAppReviewer('login', 6, 'sign in');
  const response = await signInWithCode(request, deviceId);
  const user = response.data;
  await (keyServiceSession ?? initQEV(number));
  logStepIfAppReviewer('login', 7, 'bind the key store');
  const keyStore = PeripheralBleService.getInstance();
  await keyStore.initData(user.userId, deviceId, null, number.phoneNumber);

  const key = await (user.isPwdRestoreUserKey
    ? takeOverKey(user, toKeyServiceAccount(number))
    : createKey(toKeyServiceAccount(number)));
  const cert = await requestCertificate(key, request, deviceId, user.sessionId);
  // Normally the same certificate, with additional fields that the app needs at its next start.
  const [certInfo] = await fetchPhoneCerts(number);
  const data = { ...user, keyLabel: key.userKeyLabel, userPubKey: key.sm2PubKey };
  return { response: { ...response, data }, cert, certInfo };
}

function createKey(owner: string): Promise<UserKey> {
  logStepIfAppReviewer('login', 8, 'create a key');
  return PeripheralBleService.getInstance().initKeyStore(owner);
}

/** For users who received access to a lock before they had a phone key. The cloud created a key for them. */
async function takeOverKey(user: UserRecord, owner: string): Promise<UserKey> {
  logStepIfAppReviewer('login', 9, 'import the key');
  const { sessionId, agentPwd = '', keyLabel = '' } = user;
  const { data: ticket } = await D1_API.AUTHENTICATE_GET_USER_TICKET({ type: 1 }, sessionId);
  const keyStore = PeripheralBleService.getInstance();
  const key = await keyStore.initAgentKeyStore(ticket, agentPwd, keyLabel, owner);
  // Reports that this phone now has the key.
  await D1_API.AUTHENTICATE_UPDATE_RESTORE_KEY_MODE({}, sessionId);
  return key;
}

async function requestCertificate(
  { userKeyLabel: keyLabel, pubKey: publicKey, sm2PubKey, cipherTextKey }: UserKey,
  { number, phone: { deviceType } }: SignInRequest,
  deviceId: string,
  session: string,
): Promise<PhoneCert> {
  logStepIfAppReviewer('login', 10, 'request a certificate');
  const request = {
    deviceId,
    deviceType,
    publicKey,
    sign: await PeripheralBleService.getInstance().getCertSignData(),
    producer: await new SystemManager().getProducer(),
    algorithmType: 1, // the only type that the app uses
    connectType: locks.USE_LOCAL_KEY_TYPE.QEV,
    keyLabel,
    cipherTextKey,
    sm2PubKey,
  };
  return verifyOnFailure<PhoneCert>(
    OrselAPI.GENERATE_CERT(request, session).then(({ data }) => data),
    async () => (await fetchPhoneCerts(number)).find((known) => known.keyLabel === keyLabel),
  );
}
