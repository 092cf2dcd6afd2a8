import { locks } from '@orsel/foundation/constants/locks';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { UserKey } from '@platform/native/PeripheralBleModule';
import type { UserRecord } from '../../api/answers/account';
import { D1_API } from '../../api/D1_API';
import { OrselAPI } from '../../api/OrselAPI';
import { SystemManager } from '../../bridges/SystemManager';
import { initQEV, ownerOf, phoneCerts } from '../keyService';
import { textAccountLog } from './reviewAccount';
import { type SignedIn, type SignInRequest, signInWithCode } from './SignInRequest';

/** For a new user, and for one whose account has no phone key yet. */
export async function signInWithNewKey(request: SignInRequest): Promise<SignedIn> {
  const system = new SystemManager();
  const { number, phone } = request;
  const deviceId = await system.getDeviceId();
  textAccountLog('login', 5, 'sign in');
  const answer = await signInWithCode(request, deviceId);
  const user = answer.data;
  textAccountLog('login', 6, 'open the key service');
  await initQEV(number);
  const keyStore = PeripheralBleService.getInstance();
  textAccountLog('login', 7, 'bind the key store');
  await keyStore.initData(user.userId, deviceId, null, number.phoneNumber);

  const key = await (user.isPwdRestoreUserKey
    ? takeOverKey(user, ownerOf(number))
    : makeKey(ownerOf(number)));

  textAccountLog('login', 10, 'ask for a certificate');
  const { data: cert } = await OrselAPI.GENERATE_CERT(
    {
      deviceId,
      deviceType: phone.deviceType,
      publicKey: key.pubKey,
      sign: await keyStore.getCertSignData(),
      producer: await system.getProducer(),
      algorithmType: 1,
      connectType: locks.USE_LOCAL_KEY_TYPE.QEV,
      keyLabel: key.userKeyLabel,
      cipherTextKey: key.cipherTextKey,
      sm2PubKey: key.sm2PubKey,
    },
    user.sessionId,
  );
  const [certInfo] = await phoneCerts(number);
  const data = { ...user, keyLabel: key.userKeyLabel, userPubKey: key.sm2PubKey };
  return { answer: { ...answer, data }, cert, certInfo };
}

function makeKey(owner: string): Promise<UserKey> {
  textAccountLog('login', 8, 'make a key');
  return PeripheralBleService.getInstance().initKeyStore(owner);
}

/** Somebody has shared a lock with the user before there was a phone key; the cloud made one. */
async function takeOverKey(user: UserRecord, owner: string): Promise<UserKey> {
  textAccountLog('login', 9, 'take over the key');
  const { sessionId, agentPwd = '', keyLabel = '' } = user;
  const { data: ticket } = await D1_API.AUTHENTICATE_GET_USER_TICKET({ type: 1 }, sessionId);
  const keyStore = PeripheralBleService.getInstance();
  const key = await keyStore.initAgentKeyStore(ticket, agentPwd, keyLabel, owner);
  await D1_API.AUTHENTICATE_UPDATE_RESTORE_KEY_MODE({}, sessionId);
  return key;
}
