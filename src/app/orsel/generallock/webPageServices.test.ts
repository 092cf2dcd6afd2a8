import { httpHeader } from '@orsel/cloud/rest/httpHeader';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { verify } from '@simulator/keys/cipher';
import { encodeGbk } from '@simulator/keys/gbk';
import { signAsServer } from '@simulator/keys/serverKey';
import { simulatedWorld } from '@simulator/testing';
import { generalLocks } from './GeneralLocalManagerController';

const simulated = simulatedWorld();

afterEach(clearCache);

test('signs data, verifies signatures and sends requests for web pages', async () => {
  const { world } = simulated;
  const gbkText = { signPlainData: '李雷', type: 1 };
  // There is no signed-in user yet.
  expect(await generalLocks().getSignData(gbkText)).toBeNull();
  const { account, generalLock, user } = createLockOwner(world);
  await signInAndLoadCard(user, generalLock.deviceId);
  const publicKey = account.userKey?.publicKey ?? '';
  const sign = (await generalLocks().getSignData(gbkText)) ?? '';
  expect(verify(encodeGbk('李雷'), sign, publicKey)).toBe(true);

  // Only the encrypted password in `data` is signed.
  const cipher = Buffer.from('cipher').toString('base64');
  const encPwd = JSON.stringify({ encAesKey: 'key', data: cipher });
  const signed = await unwrap(generalLocks().h5GetRevokePasswordSign(encPwd));
  expect(signed).toMatchObject({ encPwd });
  expect(verify(Buffer.from('cipher'), signed.sign, publicKey)).toBe(true);

  const fromServer = signAsServer(world, 'data');
  expect(await generalLocks().verifyServerSign(fromServer, 'data')).toBe(true);
  expect(await generalLocks().verifyServerSign(fromServer, 'other data')).toBe(false);

  const headers = { ...httpHeader.defaultHeaders(), sessionId: user.sessionId };
  const request = (url: string) => generalLocks().SSLRequest({ url, method: 'GET', headers });
  expect(await request('/api/lock/unlock/check')).toMatchObject({ status: 200 });
  // 9999 is the status of a request without a response.
  expect(await request('https://elsewhere.test/')).toMatchObject({ status: 9999 });
});
