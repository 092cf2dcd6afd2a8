/*
 * Tests the simulator's cloud through HTTP requests to a server in the same process. `send` makes
 * a cloud call, and `runAction` triggers something in the current test's world, such as lost keys
 * or a failing network. Signing in takes steps: `requestSmsCode` yields a code with its
 * `secretCode`, `logIn` uses both, and `openKeyService` then prepares the key store for enrolling
 * a key. Each test gets a new world, so failed sign-ins and sessions don't carry over.
 */
import type { Call } from '@orsel/cloud/api/call';
import { d1Calls } from '@orsel/cloud/api/d1Calls';
import { orselAccountCalls as calls } from '@orsel/cloud/api/orselAccountCalls';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { settings } from '@orsel/foundation/settings';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { waitUntil } from '@orsel/testing/waitUntil';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { PeripheralBleModule as keyStore } from '@platform/native/PeripheralBleModule';
import { SystemModule } from '@platform/native/SystemModule';
import { toSimulatorUrl } from '@platform/simulated/network';
import { currentWorld } from '@platform/simulated/world';
import { simulatedWorld } from './testing';

/**
 * Registers the hooks that start and end the worlds, so it has to run at the top level. Read
 * `simulated.world` inside a test: it is a getter, and there is no world yet at this point.
 */
const simulated = simulatedWorld();

const phoneNumber = '13800000001';
const countryCode = '86';
const fullPhoneNumber = countryCode + phoneNumber;

interface Envelope<Data> {
  code: number;
  data: Data;
}

/**
 * Resolves with the envelope even if the cloud reports an error in `code`, so tests can compare
 * error codes. It rejects if the HTTP status isn't a success, the connection fails or the body
 * isn't JSON.
 */
async function send<Request extends object, Data>(
  call: Call<Request, Data>,
  fields: Request,
  { session = '', appSecret = settings.appSecret } = {},
): Promise<Envelope<Data>> {
  // Only the query string uses these texts. A POST body is made from `fields` itself, so a number
  // such as `deviceType: 0` stays a number.
  const texts = Object.entries(fields).map(([name, value]) => [name, String(value)]);
  const query = call.method === 'GET' ? `?${new URLSearchParams(texts)}` : '';
  const response = await fetch(toSimulatorUrl(settings.platformUrl + call.path + query), {
    method: call.method,
    headers: {
      Authorization: `Bearer ${settings.appId}${appSecret}`,
      [call.sessionHeader]: session,
    },
    body: call.method === 'POST' ? JSON.stringify(fields) : undefined,
  });
  // The status starts the message, so that a test can expect '401' or '404'.
  if (!response.ok) {
    throw new Error(`${response.status}: ${await response.text()}`);
  }
  // Some back ends call the code `resultCode`.
  const { resultCode, code = resultCode, data } = await response.json();
  return { code, data };
}

const runAction = (name: string, values = {}) =>
  fetch(`${currentWorld().simulator}/worlds/${currentWorld().id}/actions/${name}`, {
    method: 'POST',
    body: JSON.stringify(values),
  });

/**
 * Joins the texts without a separator, so their order matters: phone number and country code give
 * '1380000000186', but swapped they give '8613800000001'.
 */
const checkValue = (...texts: (string | number)[]) =>
  keyStore.encryptDataWithHMacsha256(texts.join(''));

async function requestSmsCode() {
  // Read once, because the request and its check value must contain the same time.
  const stmp = Date.now();
  const { data } = await send(calls.AUTHENTICATE_CODE, {
    phoneNumber,
    countryCode,
    uuid: 'a-b',
    stmp,
    chkval: await checkValue(phoneNumber, countryCode, 'a-b', stmp),
  });
  // `next` skips events that it has already returned, so a second request in the same test gets
  // its own SMS and not the earlier one.
  const { code = '' } = await simulated.world.events.next('sms');
  return { code, secretCode: data.secretCode };
}

const logIn = (deviceId: string, code: { code: string; secretCode: string }) =>
  send(calls.AUTHENTICATE_LOGIN, {
    phoneNumber,
    countryCode,
    deviceId,
    ...code,
    type: '2',
    registrationId: 'r',
    deviceType: 0,
    version: '70622',
  });

async function openKeyService() {
  const chkval = await checkValue(phoneNumber, countryCode);
  // The ticket in `data` goes to the key store along with the service URLs.
  const { data } = await send(calls.QEV_GET_TICKET, { phoneNumber, countryCode, chkval });
  const { keyTokenServiceUrl, keyProtectionUrl, keyServiceUrl } = settings;
  await keyStore.initQEV('/qev', keyTokenServiceUrl, keyProtectionUrl, keyServiceUrl, data);
}

test('rejects calls with a wrong check value, wrong credentials, missing fields or an unknown path', async () => {
  const { userId } = simulated.world.account(phoneNumber);
  const chkval = await checkValue(phoneNumber, countryCode);
  const fields = { phoneNumber, countryCode, chkval };

  expect(await send(calls.GET_USER_INFO, fields)).toEqual({ code: 0, data: { id: userId } });
  // A check value over the same texts in the wrong order. The cloud reports this as a code in the
  // envelope, so `send` doesn't reject.
  const swapped = { ...fields, chkval: await checkValue(countryCode, phoneNumber) };
  expect(await send(calls.GET_USER_INFO, swapped)).toMatchObject({
    code: errorCodes.ERROR_SYSTEM_ERROR,
  });

  // `Worlds` prints `trouble` events with `console.warn`. The mock keeps them out of the test
  // output and counts them. It starts here, so the count covers just the three rejected calls
  // below.
  const warning = jest.spyOn(console, 'warn').mockImplementation();
  await expect(send(calls.GET_USER_INFO, fields, { appSecret: 'x' })).rejects.toThrow('401');
  const { countryCode: _, ...incomplete } = fields;
  // The explicit type arguments let the incomplete fields pass the type check, so that the request
  // reaches the server.
  await expect(send<object, unknown>(calls.GET_USER_INFO, incomplete)).rejects.toThrow(
    '"countryCode" should be a text',
  );
  const unknown = { ...calls.GET_USER_INFO, path: '/api/tea' };
  await expect(send(unknown, fields)).rejects.toThrow('404: POST /api/tea has no handler');
  expect(warning).toHaveBeenCalledTimes(3);
});

test('enrols a key for a new user, and restores the key by SMS after the phone has lost it', async () => {
  const deviceId = await SystemModule.getDeviceId();
  const { data: user } = await logIn(deviceId, await requestSmsCode());
  expect(user).toMatchObject({ newUser: true, account: phoneNumber });
  await openKeyService();
  // There is no key to load yet, hence `null`. The same call at the end of the test passes the
  // restored key instead.
  await keyStore.initData(user.userId, deviceId, null, '');
  const { pubKey, userKeyLabel, cipherTextKey, sm2PubKey } =
    await keyStore.initKeyStore(fullPhoneNumber);
  const certificateRequest = {
    deviceId,
    deviceType: 0,
    publicKey: pubKey,
    sign: await keyStore.getCertSignData(),
    producer: 'p',
    algorithmType: 1,
    connectType: 1,
    keyLabel: userKeyLabel,
    cipherTextKey,
    sm2PubKey,
  };
  const session = user.sessionId;
  // A signature by the phone, but over 'x' instead of the certificate data.
  const forged = {
    ...certificateRequest,
    sign: await keyStore.signDataBase64String('x', false, 0),
  };
  expect((await send(calls.GENERATE_CERT, forged, { session })).code).not.toBe(0);
  const { data: cert } = await send(calls.GENERATE_CERT, certificateRequest, { session });
  await keyStore.saveCert(cert.cert, cert.uid, cert.did);
  // '0': the phone can use the user's key.
  expect(await keyStore.checkUserKeyLabelState(userKeyLabel, user.userId)).toBe('0');

  await runAction('loseKeys');
  expect(await keyStore.checkUserKeyLabelState(userKeyLabel, user.userId)).not.toBe('0');
  // Makes the cloud send another SMS. The sign-in SMS was already consumed by `requestSmsCode`, so
  // `next` returns the new one.
  await keyStore.genRestoreCode(fullPhoneNumber);
  const { code = '' } = await simulated.world.events.next('sms');
  await expect(keyStore.restoreUserKey('000000', cipherTextKey)).rejects.toMatchObject({
    code: String(errorCodes.DA_ERROR_CLOUD_CODE_INVALID),
  });
  // The right code still works after the wrong attempt above.
  const restoredKey = await keyStore.restoreUserKey(code, cipherTextKey);
  const encryptedCode = await send(calls.GET_LOGIN_CODE, { keyLabel: userKeyLabel });
  const loginCode = await keyStore.decryptData(encryptedCode.data);
  // The decrypted login code isn't sent as a field. It only goes into the check value, which
  // proves that the phone could decrypt it.
  const keySignIn = await send(calls.LOGIN_USE_CODE, {
    keyLabel: userKeyLabel,
    phoneNumber,
    countryCode,
    registrationId: 'r',
    deviceId,
    deviceType: 0,
    version: '1',
    chkval: await checkValue(userKeyLabel, loginCode, phoneNumber, countryCode, deviceId, 0, '1'),
  });
  expect(keySignIn.data).toMatchObject({ userPubKey: sm2PubKey, newUser: false });
  // Rejects if `restoredKey` isn't the user's key.
  await keyStore.initData(user.userId, deviceId, restoredKey, phoneNumber);
});

test('warns after three failed sign-ins, and blocks the account for a day after five', async () => {
  const { secretCode } = await requestSmsCode();
  const codes = [];
  // The attempts run one after another, because each result depends on the number of failures
  // before it: 1 and 2 are wrong, 3 and 4 also alert, and 5 locks the account.
  for (let attempt = 0; attempt < 5; attempt += 1) {
    codes.push((await logIn('d', { secretCode, code: '1' })).code);
  }
  const { ERROR_HTTP_LOGIN_CODE_ERROR: wrong, ERR_HTTP_SERVER_LOGIN_FAIL_ALERT: alert } =
    errorCodes;
  const { ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: locked } = errorCodes;
  expect(codes).toEqual([wrong, wrong, alert, alert, locked]);

  // 25 hours are just over the day that the block lasts.
  await runAction('letTimePass', { hours: 25 });
  expect(await logIn('d', await requestSmsCode())).toMatchObject({ code: 0 });
});

test('ends the session and notifies the app when the user signs in on another phone', async () => {
  const { world } = simulated;
  // Signs in directly in the world, without SMS and login calls, since only the session matters
  // here.
  const { sessionId: session } = world.signIn(world.account(phoneNumber));
  expect(await send(d1Calls.GET_LOCK_CARD_LIST, { keyIds: '' }, { session })).toEqual({
    code: 0,
    data: null,
  });

  // Listens before the action runs, so that the message can't arrive unnoticed.
  const message = new Promise((resolve) => {
    JPushMessageModule.addListener('OnJPushReceiveMessage', resolve);
  });
  await runAction('signInElsewhere');
  // A message of type 71 signs the user out.
  expect(await message).toContain('71');
  expect(await send(d1Calls.GET_LOCK_CARD_LIST, { keyIds: '' }, { session })).toMatchObject({
    code: errorCodes.ERROR_HTTP_AUTH_EXPIRE,
  });
});

test('makes a call fail in the selected way', async () => {
  const { world } = simulated;
  const fetchTime = () => send(calls.GET_NET_TIME_STAMP, {});
  const failCalls = async (how: string) =>
    runAction('failCall', { call: 'GET_NET_TIME_STAMP', how });

  await failCalls('broken');
  await expect(fetchTime()).rejects.toThrow('500');
  // The status is a success here, so `send` gets as far as parsing the body.
  await failCalls('nonsense');
  await expect(fetchTime()).rejects.toThrow('JSON');
  await failCalls('unreachable');
  await expect(fetchTime()).rejects.toThrow('fetch failed');
  await failCalls('late');
  // Not awaited yet: the response waits for the world's clock, which only moves on by four seconds
  // below.
  const late = fetchTime();
  // The request has been handled, but its response is held back for four seconds.
  await world.events.next('call', ({ text }) => text === 'OK');
  world.clock.advance(4000);
  expect(await late).toMatchObject({ code: 0 });

  // Switches the failure off, so that the next rejection comes from the missing network alone.
  await failCalls('none');
  await runAction('setNetwork', { state: 'none' });
  await expect(fetchTime()).rejects.toThrow('fetch failed');
});

test('returns responses out of order, and loses a response if the phone goes offline', async () => {
  const { world } = simulated;
  const received: string[] = [];
  const fetchTimeAs = async (name: string) => {
    await send(calls.GET_NET_TIME_STAMP, {});
    received.push(name);
  };
  // The default pace, `atOnce`, has no network latency. `usual` takes 75 to 200 ms per direction:
  // a random value of 1 gives 75 + 1 * 125 = 200 ms, and 0 gives 75 ms.
  await runAction('setPace', { pace: 'usual' });
  // The first response takes the longest.
  jest.spyOn(Math, 'random').mockReturnValueOnce(1).mockReturnValue(0);
  await Promise.all([fetchTimeAs('first'), fetchTimeAs('second')]);
  expect(received).toEqual(['second', 'first']);

  const lost = fetchTimeAs('third');
  // The log already holds the first two calls. The third event shows that the cloud has received
  // the request, while its response is still on the way.
  await waitUntil(() => world.events.all('call').length === 3);
  world.phone.online = false;
  await expect(lost).rejects.toThrow('fetch failed');
});

test('does not connect a General lock over Bluetooth, and rejects advertising while the key store has no user', async () => {
  const { world } = simulated;
  // The native module that manages the phone's keys also connects locks over Bluetooth.
  const startAdvertising = () =>
    keyStore.startAdvertising(ble.BLE_ADVERTISING_BOND_MODE_UNLOCK, '', 1);
  world.signIn(world.account(phoneNumber));
  const lock = world.lock({ model: 'Z3R' });
  await startAdvertising();
  // Gives the lock time in which it could connect. Without this, the next check would prove
  // little.
  world.clock.advance(2000);
  expect(lock.isConnected).toBe(false);
  world.phone.keys.unbindUser();
  await expect(startAdvertising()).rejects.toMatchObject({
    code: String(errorCodes.ERROR_BLE_ERROR),
  });
});

test('rejects requests from other origins', async () => {
  const { simulator } = currentWorld();
  const foreign = await fetch(`${simulator}/worlds/x`, { headers: { origin: 'https://a.test' } });
  expect(foreign.status).toBe(403);
});
