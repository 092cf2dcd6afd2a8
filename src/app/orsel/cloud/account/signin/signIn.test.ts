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
const hour = 60 * 60 * 1000;
const day = 24 * hour;

const askForCode = (countryCode = '86', phoneNumber = account) =>
  unwrap(accounts().getVerifyCode(phoneNumber, countryCode));
const login = (code: string, countryCode = '86', phoneNumber = account) =>
  unwrap(accounts().login(phoneNumber, code, countryCode));
/** That of the next SMS. */
const receivedCode = async () => (await simulated.world.events.next('sms')).code ?? '';
async function signIn() {
  await askForCode();
  await login(await receivedCode());
}

const isLogin = () => unwrap(accounts().isLogin());
const logout = () => unwrap(accounts().logout());
const isKeyThere = () => unwrap(accounts().checkKeyLabelState());
const calls = () => simulated.world.events.all('call').map(({ title }) => title);

let passed = 0;
const later = (ms: number) => {
  passed += ms;
};

beforeEach(() => {
  passed = 0;
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + passed);
  config.setUserInfo(null);
});

afterEach(() => {
  expectNoSecrets();
  clearCache();
  AccountController.setInstanceNull();
});

/** The app's log with its masks undone. */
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

test('a new user gets a key, and keeps it when they sign in again', async () => {
  await signIn();
  const { keyLabel, sessionId } = config.getUserInfo() ?? {};
  expect(config.getUserInfo()).toMatchObject({ account, countryCode: '86', newUser: true });
  expect(DBUtils.realName).toBe(`realm/${config.getUserId()}`);
  // The sign-in has just read them.
  faults(simulated.world).set('GET_CERT_INFO', { status: 500 });
  const [certificate] = accountsOf(simulated.world).find('86', account)?.certificates ?? [];
  expect(await getKeyIds()).toBe(`${certificate?.keyId},`);
  faults(simulated.world).clear();

  config.setUserInfo(null);
  expect(await isLogin()).toBe(true);
  expect(config.getSessionId()).toBe(sessionId);
  expect(await isKeyThere()).toBe(true);

  await logout();
  expect(await isLogin()).toBe(false);
  expect((await askForCode()).restoreUserKey).toBeUndefined();
  await login(await receivedCode());
  expect(config.getUserInfo()).toMatchObject({ keyLabel, newUser: false });
  expect(calls().filter((call) => call === 'GENERATE_CERT')).toHaveLength(1);
});

test('on a new phone the code brings the key back', async () => {
  simulated.world.phone.facts = ios;
  await simulated.restartApp();
  const { world } = simulated;
  const { userKey } = world.account(account, { key: 'elsewhere' });
  expect(await askForCode()).toEqual({ restoreUserKey: true });
  await login(await receivedCode());
  expect(config.getUserKeyLabel()).toBe(userKey?.label);
  expect(await isKeyThere()).toBe(true);
  expect(calls()).not.toContain('GENERATE_CERT');

  world.phone.keys.clear();
  expect(await isKeyThere()).toBe(false);
});

test('a key that was made for the user is taken over, and its password forgotten', async () => {
  const { world } = simulated;
  const { userKey } = world.account(account, { key: 'agent' });
  await signIn();
  expect(config.getUserKeyLabel()).toBe(userKey?.label);
  expect(await isKeyThere()).toBe(true);
  const stored = await Promise.all((await storage.allKeys()).map((key) => storage.get(key)));
  expect(JSON.stringify([stored, config.getUserInfo()])).not.toContain(userKey?.agentPassword);
});

test('an SMS may be faster than the answer to the request for it', async () => {
  faults(simulated.world).set('AUTHENTICATE_CODE', { delay: 300 });
  askForCode();
  await login(await receivedCode());
  expect(await isLogin()).toBe(true);
});

describe('when the connection breaks, a right code', () => {
  test.each([
    ['GENERATE_CERT', undefined, { unreachable: true }],
    ['LOGIN_USE_CODE', 'elsewhere', { cut: true }],
    ['GET_LOGIN_CODE', 'elsewhere', { unreachable: true }],
  ] as const)('stays right: %s', async (call, key, fault) => {
    const { world } = simulated;
    world.account(account, { key });
    await askForCode();
    const code = await receivedCode();
    faults(world).set(call, { ...fault, times: 1 });
    await expect(login(code)).rejects.toBeDefined();
    await login(code);
    expect(await isKeyThere()).toBe(true);
  });

  test('makes no second key when only the answer was lost', async () => {
    faults(simulated.world).set('GENERATE_CERT', { cut: true, times: 1 });
    await signIn();
    expect(calls().filter((call) => call === 'GENERATE_CERT')).toHaveLength(1);
  });

  test.each(['AUTHENTICATE_CODE', 'AUTHENTICATE_LOGIN'])(
    'is not called wrong but used up, where nobody can tell: %s',
    async (call) => {
      faults(simulated.world).set(call, { cut: true, times: 1 });
      await askForCode().catch(() => undefined);
      const code = await receivedCode();
      await login(code).catch(() => undefined);
      const { DA_ERROR_CLOUD_CODE_EXPIRED } = errorCodes;
      await expect(login(code)).rejects.toMatchObject({ code: DA_ERROR_CLOUD_CODE_EXPIRED });
    },
  );
});

test('five wrong codes lock the app for a day', async () => {
  const { world } = simulated;
  world.account(account, { key: 'elsewhere' });
  await askForCode();
  await receivedCode();
  const wrong = errorCodes.DA_ERROR_CLOUD_CODE_INVALID;
  const alert = errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT;
  const locked = errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_LOCK;
  const failure = () => login('1').catch(({ code, data }: BaseException) => [code, data]);

  expect(await failure()).toEqual([wrong, undefined]);
  expect(await failure()).toEqual([wrong, undefined]);
  later(hour + 1000);
  expect(await failure()).toEqual([wrong, undefined]);
  expect(await failure()).toEqual([wrong, undefined]);
  expect(await failure()).toEqual([alert, { failCount: 2 }]);
  expect(await failure()).toEqual([alert, { failCount: 1 }]);
  const timestamp = Date.now() + day;
  expect(await failure()).toEqual([locked, { timestamp: expect.closeTo(timestamp, -4) }]);

  later(day - 5000);
  await askForCode();
  const rightCode = await receivedCode();
  await expect(login(rightCode)).rejects.toMatchObject({ code: locked });
  later(10_000);
  await login(rightCode);

  // By a clock that was a year ahead, and has been put right.
  globalSettingDao.setLastQEVLoginLockedTime(Date.now() + 365 * day);
  await signIn();
});

test('a phone without room for the database can be signed in', async () => {
  jest.spyOn(databaseFile, 'openDatabase').mockRejectedValue(new Error('database or disk is full'));
  const told = jest.spyOn(console, 'error').mockImplementation();
  await signIn();
  expect(await isLogin()).toBe(true);
  expect(told).toHaveBeenCalled();
});

test('pushes reach a phone that got its address only while the user signed in', async () => {
  const url = jest.spyOn(JPushMessageModule, 'getRegistrationID').mockResolvedValueOnce('');
  await signIn();
  const { world } = simulated;
  const session = sessions(world).find(config.getSessionId());
  expect(session?.registrationId).toBe(world.phone.registrationId);
  expect(url).toHaveBeenCalledTimes(2);
});

test('a damaged record of the user signs nobody in', async () => {
  await signIn();
  const user = config.getUserInfo() as UserInfo;
  setUserInfo({ ...user, userId: { id: user.userId } as unknown as number });
  expect(await isLogin()).toBe(false);
});

test('a number that an older version has kept alone gets its country before the session ends', async () => {
  await signIn();
  globalSettingDao.setLastAccount(account);
  await isLogin();
  await logout();
  expect(await globalSettingDao.getLastCountryCode()).toBe('86');
});

describe('an idle user', () => {
  const period = 10 * 60 * 1000;
  beforeEach(async () => {
    await signIn();
    new UserSettingDao(account).setSessionPeriod(period);
  });

  const checkTime = () => unwrap(accounts().checkSessionTimeout());

  test('is signed out by the next touch, whatever the cloud says', async () => {
    later(period - 1000);
    expect(await checkTime()).toBe(false);
    // The battery was empty: the phone begins its time anew.
    later(-20 * 365 * day);
    expect(await checkTime()).toBe(false);
    later(20 * 365 * day);
    expect(await checkTime()).toBe(false);
    faults(simulated.world).set('LOGOUT', { status: 500 });
    later(period + 1);
    expect(await checkTime()).toBe(true);
    expect(await isLogin()).toBe(false);
  });

  test.each([
    ['OK', {}],
    ['fails, as it was told to', { status: 500 }],
  ])(
    'is signed out at the next start, also when the cloud does not hear of it: %s',
    async (text, fault) => {
      const { world } = simulated;
      faults(world).set('LOGOUT', fault);
      later(period + 1);
      expect(await isLogin()).toBe(false);
      expect(config.getAccount()).toBe('');
      const { text: outcome } = await world.events.next('call', ({ title }) => title === 'LOGOUT');
      expect(outcome).toBe(text);
      expect(await isLogin()).toBe(false);

      await signIn();
      expect(await checkTime()).toBe(false);
    },
  );
});

test('a phone that looks for a lock stops when its user signs out', async () => {
  await signIn();
  const stop = jest.spyOn(PeripheralBleModule, 'stopAdvertising');
  await PeripheralBleService.getInstance().startAdvertising(0, '', 1);
  expect(stop).not.toHaveBeenCalled();
  await logout();
  expect(stop).toHaveBeenCalled();
});

test('a session that was ended elsewhere changes nothing any more', async () => {
  const { world } = simulated;
  await signIn();
  world.signIn(world.account(account));
  const rename = unwrap(accounts().setUserNickname('Li'));
  await expect(rename).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_AUTH_EXPIRE });
  expect(config.getUserName()).toBe('');
});

test('the reviewer signs in without a phone, and is one only for so long', async () => {
  const { world } = simulated;
  const reviewer = settings.reviewAccountIos;
  world.account(reviewer, { key: 'elsewhere' });
  await askForCode('1', reviewer);
  await login(settings.reviewLoginCode, '1', reviewer);
  expect(config.getCountryCode()).toBe('86');
  expect(config.getIsTestAccount()).toBe(true);
  expect(readableLog()).toContain('审核日志');

  await logout();
  expect(config.getIsTestAccount()).toBe(false);
});
