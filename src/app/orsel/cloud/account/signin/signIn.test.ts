import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { settings } from '@orsel/foundation/settings';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import { unwrap } from '@orsel/testing/unwrap';
import * as databaseFile from '@platform/database';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { storage } from '@platform/storage';
import { accounts as accountsOf } from '@simulator/cloud/accounts/Accounts';
import { sessions } from '@simulator/cloud/accounts/Sessions';
import { faults } from '@simulator/cloud/Faults';
import { ios } from '@simulator/phone/phoneModels';
import { simulatedWorld } from '@simulator/testing';
import { getKeyIds } from '../../keys/phoneKeyIds';
import { AccountController, accounts } from '../AccountController';
import { setUserInfo } from '../userRecord';

const simulated = simulatedWorld();
const account = '13800000001';
const config = Config.getInstance();
const hourMs = 60 * 60 * 1000;
const dayMs = 24 * hourMs;

const requestCode = (countryCode = '86', phoneNumber = account) =>
  unwrap(accounts().getVerifyCode(phoneNumber, countryCode));
const login = (code: string, countryCode = '86', phoneNumber = account) =>
  unwrap(accounts().login(phoneNumber, code, countryCode));
const waitForSmsCode = async () => (await simulated.world.events.next('sms')).code ?? '';
async function signIn() {
  await requestCode();
  await login(await waitForSmsCode());
}

const isLogin = () => unwrap(accounts().isLogin());
const logout = () => unwrap(accounts().logout());
const isKeyUsable = () => unwrap(accounts().checkKeyLabelState());
const calls = () => simulated.world.events.all('call').map(({ title }) => title);

let elapsedMs = 0;
const advanceTime = (ms: number) => {
  elapsedMs += ms;
};

beforeEach(() => {
  elapsedMs = 0;
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + elapsedMs);
  config.setUserInfo(null);
});

afterEach(() => {
  expectNoSecrets();
  clearCache();
  AccountController.setInstanceNull();
});

/** Returns the app's log with the masked parts decoded. */
function readableLog(text = simulated.world.phone.log.join('\n')): string {
  const plain = text.replace(/【\d\d([\w+/=]+)】/g, (_, masked) => atob(masked));
  return plain === text ? text : readableLog(plain);
}

function expectNoSecrets() {
  const { world } = simulated;
  const log = readableLog();
  expect(log).toContain('POST /api/login');
  const codes = world.events.all('sms').map(({ code }) => code);
  const { privateKey, agentPassword } = accountsOf(world).find('86', account)?.userKey ?? {};
  const sessions = [config.getSessionId(), config.getQevSessionId()];
  for (const secret of [...codes, ...sessions, privateKey, agentPassword]) {
    if (secret) {
      expect(log).not.toContain(secret);
    }
  }
}

test('creates a key for a new user, who keeps it after signing in again', async () => {
  await signIn();
  const { keyLabel, sessionId } = config.getUserInfo() ?? {};
  expect(config.getUserInfo()).toMatchObject({ account, countryCode: '86', newUser: true });
  expect(DBUtils.realName).toBe(`realm/${config.getUserId()}`);
  // The sign-in has cached the IDs, so `getKeyIds` works without this request.
  faults(simulated.world).set('GET_CERT_INFO', { status: 500 });
  const [certificate] = accountsOf(simulated.world).find('86', account)?.certificates ?? [];
  expect(await getKeyIds()).toBe(`${certificate?.keyId},`);
  faults(simulated.world).clear();

  // As after a restart of the app.
  config.setUserInfo(null);
  expect(await isLogin()).toBe(true);
  expect(config.getSessionId()).toBe(sessionId);
  expect(await isKeyUsable()).toBe(true);

  await logout();
  expect(await isLogin()).toBe(false);
  expect((await requestCode()).restoreUserKey).toBeUndefined();
  await login(await waitForSmsCode());
  expect(config.getUserInfo()).toMatchObject({ keyLabel, newUser: false });
  expect(calls().filter((call) => call === 'GENERATE_CERT')).toHaveLength(1);
});

test('restores the key on a new phone', async () => {
  simulated.world.phone.properties = ios;
  await simulated.restartApp();
  const { world } = simulated;
  // `elsewhere`: the user has a key, but not on this phone.
  const { userKey } = world.account(account, { key: 'elsewhere' });
  expect(await requestCode()).toEqual({ restoreUserKey: true });
  await login(await waitForSmsCode());
  expect(config.getUserKeyLabel()).toBe(userKey?.label);
  expect(await isKeyUsable()).toBe(true);
  expect(calls()).not.toContain('GENERATE_CERT');

  world.phone.keys.clear();
  expect(await isKeyUsable()).toBe(false);
});

test('takes over a key that the cloud created, and does not store its password', async () => {
  const { world } = simulated;
  const { userKey } = world.account(account, { key: 'agent' });
  await signIn();
  expect(config.getUserKeyLabel()).toBe(userKey?.label);
  expect(await isKeyUsable()).toBe(true);
  const stored = await Promise.all((await storage.allKeys()).map((key) => storage.get(key)));
  expect(JSON.stringify([stored, config.getUserInfo()])).not.toContain(userKey?.agentPassword);
});

test('accepts a code that arrives before the response to its request', async () => {
  faults(simulated.world).set('AUTHENTICATE_CODE', { delay: 300 });
  requestCode();
  await login(await waitForSmsCode());
  expect(await isLogin()).toBe(true);
});

describe('after a network error', () => {
  // The call that fails, the place of the user's key, and the fault
  test.each([
    ['GENERATE_CERT', undefined, { unreachable: true }],
    ['LOGIN_USE_CODE', 'elsewhere', { cut: true }],
    ['GET_LOGIN_CODE', 'elsewhere', { unreachable: true }],
  ] as const)('the same code works again: %s', async (call, keyLocation, fault) => {
    const { world } = simulated;
    world.account(account, { key: keyLocation });
    await requestCode();
    const code = await waitForSmsCode();
    faults(world).set(call, { ...fault, times: 1 });
    await expect(login(code)).rejects.toBeDefined();
    await login(code);
    expect(await isKeyUsable()).toBe(true);
  });

  test('creates no second key if only the response was lost', async () => {
    faults(simulated.world).set('GENERATE_CERT', { cut: true, times: 1 });
    await signIn();
    expect(calls().filter((call) => call === 'GENERATE_CERT')).toHaveLength(1);
  });

  test.each([
    // Its response contains the secret code, without which the cloud rejects the SMS code.
    'AUTHENTICATE_CODE',
    // The cloud has already accepted the SMS code, which is valid only once.
    'AUTHENTICATE_LOGIN',
  ])('reports an expired code, not a wrong one, if the response to %s was lost', async (call) => {
    faults(simulated.world).set(call, { cut: true, times: 1 });
    await requestCode().catch(() => undefined);
    const code = await waitForSmsCode();
    await login(code).catch(() => undefined);
    const { DA_ERROR_CLOUD_CODE_EXPIRED } = errorCodes;
    await expect(login(code)).rejects.toMatchObject({ code: DA_ERROR_CLOUD_CODE_EXPIRED });
  });
});

test('blocks sign-in for a day after five wrong codes within a short time', async () => {
  const { world } = simulated;
  world.account(account, { key: 'elsewhere' });
  await requestCode();
  await waitForSmsCode();
  const wrong = errorCodes.DA_ERROR_CLOUD_CODE_INVALID;
  const warned = errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT;
  const locked = errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_LOCK;
  const loginError = () => login('1').catch(({ code, data }: BaseException) => [code, data]);

  expect(await loginError()).toEqual([wrong, undefined]);
  expect(await loginError()).toEqual([wrong, undefined]);
  // After an hour without an error, the count starts again.
  advanceTime(hourMs + 1000);
  expect(await loginError()).toEqual([wrong, undefined]);
  expect(await loginError()).toEqual([wrong, undefined]);
  expect(await loginError()).toEqual([warned, { failCount: 2 }]);
  expect(await loginError()).toEqual([warned, { failCount: 1 }]);
  // `closeTo` with -4 accepts a difference of 5 s.
  const timestamp = Date.now() + dayMs;
  expect(await loginError()).toEqual([locked, { timestamp: expect.closeTo(timestamp, -4) }]);

  advanceTime(dayMs - 5000);
  await requestCode();
  const rightCode = await waitForSmsCode();
  await expect(login(rightCode)).rejects.toMatchObject({ code: locked });
  advanceTime(10_000);
  await login(rightCode);

  // The phone's clock was a year fast and has been corrected.
  globalSettingDao.setLastQEVLoginLockedTime(Date.now() + 365 * dayMs);
  await signIn();
});

test('signs in on a phone without space for the database', async () => {
  jest.spyOn(databaseFile, 'openDatabase').mockRejectedValue(new Error('database or disk is full'));
  const logError = jest.spyOn(console, 'error').mockImplementation();
  await signIn();
  expect(await isLogin()).toBe(true);
  expect(logError).toHaveBeenCalled();
});

test('waits for the push registration ID during the sign-in', async () => {
  const getId = jest.spyOn(JPushMessageModule, 'getRegistrationID').mockResolvedValueOnce('');
  await signIn();
  const { world } = simulated;
  const session = sessions(world).find(config.getSessionId());
  expect(session?.registrationId).toBe(world.phone.registrationId);
  expect(getId).toHaveBeenCalledTimes(2);
});

test('ignores a damaged user record', async () => {
  await signIn();
  const user = config.getUserInfo() as UserInfo;
  setUserInfo({ ...user, userId: { id: user.userId } as unknown as number });
  expect(await isLogin()).toBe(false);
});

test('adds the country code that an older version did not store', async () => {
  await signIn();
  globalSettingDao.setLastAccount(account);
  await isLogin();
  await logout();
  expect(await globalSettingDao.getLastCountryCode()).toBe('86');
});

describe('the session of an idle user', () => {
  const sessionPeriodMs = 10 * 60 * 1000;
  beforeEach(async () => {
    await signIn();
    new UserSettingDao(account).setSessionPeriod(sessionPeriodMs);
  });

  const checkSessionTimeout = () => unwrap(accounts().checkSessionTimeout());

  test('ends at the next touch, even if the cloud fails', async () => {
    advanceTime(sessionPeriodMs - 1000);
    expect(await checkSessionTimeout()).toBe(false);
    // The phone's clock is wrong for a while, because the battery was empty.
    advanceTime(-20 * 365 * dayMs);
    expect(await checkSessionTimeout()).toBe(false);
    advanceTime(20 * 365 * dayMs);
    expect(await checkSessionTimeout()).toBe(false);
    faults(simulated.world).set('LOGOUT', { status: 500 });
    advanceTime(sessionPeriodMs + 1);
    expect(await checkSessionTimeout()).toBe(true);
    expect(await isLogin()).toBe(false);
  });

  test.each([
    ['OK', {}],
    ['simulated error', { status: 500 }],
  ])('ends at the next start for any response of the cloud: %s', async (expectedOutcome, fault) => {
    const { world } = simulated;
    faults(world).set('LOGOUT', fault);
    advanceTime(sessionPeriodMs + 1);
    expect(await isLogin()).toBe(false);
    expect(config.getAccount()).toBe('');
    const { text: outcome } = await world.events.next('call', ({ title }) => title === 'LOGOUT');
    expect(outcome).toBe(expectedOutcome);
    expect(await isLogin()).toBe(false);

    await signIn();
    expect(await checkSessionTimeout()).toBe(false);
  });
});

test('keeps a tapped notification for the same user, but not for the next one', async () => {
  await signIn();
  await logout();
  const notice = { type: 6, text: 'Your service has changed' };
  config.setNoticeData(notice);
  await signIn();
  expect(config.getNoticeData()).toBe(notice);
  await logout();

  const nextAccount = '13800000002';
  await requestCode('86', nextAccount);
  await login(await waitForSmsCode(), '86', nextAccount);
  expect(config.getNoticeData()).toBeNull();
});

test('stops Bluetooth advertising at sign-out', async () => {
  await signIn();
  const stop = jest.spyOn(PeripheralBleModule, 'stopAdvertising');
  // The arguments are the advertising mode, the lock ID and the key type.
  await PeripheralBleService.getInstance().startAdvertising(0, '', 1);
  expect(stop).not.toHaveBeenCalled();
  await logout();
  expect(stop).toHaveBeenCalled();
});

test('saves no changes after the session was ended elsewhere', async () => {
  const { world } = simulated;
  await signIn();
  // The cloud allows one session per account, so a new one ends the session of the app.
  world.signIn(world.account(account));
  const rename = unwrap(accounts().setUserNickname('Li'));
  await expect(rename).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_AUTH_EXPIRE });
  expect(config.getUserName()).toBe('');
});

test('signs the reviewer in with a fixed code, and resets the review flag at sign-out', async () => {
  const { world } = simulated;
  const reviewer = settings.reviewAccountIos;
  world.account(reviewer, { key: 'elsewhere' });
  await requestCode('1', reviewer);
  await login(settings.reviewLoginCode, '1', reviewer);
  // The app replaces the reviewer's country code with 86.
  expect(config.getCountryCode()).toBe('86');
  expect(config.getIsTestAccount()).toBe(true);
  // "Review log": the steps of a reviewer's sign-in are logged with this prefix.
  expect(readableLog()).toContain('审核日志');

  await logout();
  expect(config.getIsTestAccount()).toBe(false);
});
