import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { unwrap } from '@orsel/testing/unwrap';
import { files } from '@platform/files';
import { databaseFiles, databaseKey } from '@platform/simulated/databaseFiles';
import { storage } from '@platform/storage';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { AccountController, accounts } from '../AccountController';
import { saveCertInfo, setUserInfo } from '../userRecord';

const simulated = simulatedWorld();
const phoneNumber = '13800000001';
const config = Config.getInstance();
const receivedCode = async () => (await simulated.world.events.next('sms')).code ?? '';

/** Signed in on this phone, as after the sign-in screen. */
function signedIn() {
  const { world } = simulated;
  const account = world.account(phoneNumber);
  setUserInfo(world.signIn(account));
  saveCertInfo(phoneNumber, account.certificates[0]);
  globalSettingDao.setLastAccount(phoneNumber);
  globalSettingDao.setLoginAgainNewVersionApp(true);
  return account;
}

afterEach(() => {
  clearCache();
  AccountController.setInstanceNull();
});

test('with a new phone number the user keeps session, key and settings', async () => {
  const account = signedIn();
  new UserSettingDao(phoneNumber).setSessionPeriod(1_000_000);
  const number = ['85255501234', '852'] as const;
  const { secretCode } = await unwrap(accounts().getChangePhoneNumberVerifyCode(...number));
  const proof = [await receivedCode(), secretCode] as const;
  await unwrap(accounts().checkChangePhoneNumberVerifyCode(...number, ...proof));
  // The change is made, though its answer is lost.
  faults(simulated.world).set('CHANGE_PHONENUMBER', { cut: true });
  await unwrap(accounts().changePhoneNumber(...number, ...proof));
  expect(account.fullPhoneNumber).toBe('85285255501234');

  config.setUserInfo(null);
  expect(await unwrap(accounts().isLogin())).toBe(true);
  expect([config.getAccount(), config.getCountryCode()]).toEqual(number);
  expect(await unwrap(accounts().checkKeyLabelState())).toBe(true);
  expect(await new UserSettingDao(number[0]).getSessionPeriod()).toBe(1_000_000);
  expect(await new UserSettingDao(phoneNumber).getUser()).toBeNull();
});

describe('avatars', () => {
  const jpeg = Buffer.from('a picture of 22 bytes.').toString('base64');
  const download = async (url: string) =>
    (await unwrap(accounts().downloadAvatar(url)))?.filePath ?? 'nothing';
  const update = () => unwrap(accounts().updateAvatar('me.jpg', jpeg));

  test('lie enciphered on the platform, and plain on the phone', async () => {
    const account = signedIn();
    // The phone's clock is an hour behind.
    simulated.world.clock.advance(3_600_000);
    const told = jest.fn();
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, told);
    const url = await update();
    expect([account.avatarUrl, config.getAvatar()]).toEqual([url, url]);
    expect(told).toHaveBeenCalledTimes(1);

    await files.download(url, '/app/caches/x');
    const stored = Buffer.from(await files.readBase64('/app/caches/x'), 'base64');
    expect(stored.subarray(0, 16).toString('hex')).toBe('4c555450010101000000000000000000');
    expect(stored).toHaveLength(48);

    const filePath = await download(url);
    await files.remove(filePath);
    expect(await download(url)).toBe(filePath);
    expect(await files.readBase64(filePath)).toBe(jpeg);
  });

  test('with the same file name are told apart', async () => {
    signedIn();
    const [first, second] = [await update(), await update()];
    expect(first.split('/').at(-1)).toBe(second.split('/').at(-1));
    expect(await download(first)).not.toBe(await download(second));
  });

  test('leave the phone with the user, also when they arrive later', async () => {
    const { world } = simulated;
    const call = 'UPDATE_ACCOUNT_USER_AVATAR';
    const asked = () => world.events.next('call', ({ title }) => title === call);
    signedIn();
    await Promise.all([update(), asked()]);
    faults(world).set(call, { delay: 50 });
    const running = update();
    await asked();
    clearCache();
    await running;
    expect(await unwrap(accounts().isLogin())).toBe(false);
    expect(world.phone.files.within('/app')).toEqual([]);
  });
});

test('an account is deleted with a code, once it has no devices, and leaves nothing', async () => {
  const account = signedIn();
  await DBUtils.init(config.getUserId());
  const database = databaseKey(String(DBUtils.realName));
  new UserSettingDao(phoneNumber).setSessionPeriod(1_000_000);
  const ask = () => unwrap(accounts().revokeAccountReq());
  account.devices.push({ cardRow: () => ({}) });
  expect(await ask()).toBe(-1);
  account.devices.pop();
  expect(await ask()).toBe(0);

  const code = await receivedCode();
  await expect(unwrap(accounts().revokeAccount('1'))).rejects.toBeDefined();
  expect(await unwrap(accounts().isLogin())).toBe(true);
  // It is written a moment after its last change.
  while (!(await databaseFiles().read(database))) {
    await new Promise(setImmediate);
  }
  faults(simulated.world).set('SUBMIT_REVOKE_ACCOUNT', { cut: true });
  expect(await unwrap(accounts().revokeAccount(code))).toBe(true);
  // A phone may repeat a request whose answer was lost.
  expect(await unwrap(accounts().revokeAccount(code))).toBe(true);
  expect(await databaseFiles().read(database)).toBeUndefined();
  const owner = String(CommonUtils.encryptAccount(phoneNumber));
  expect((await storage.allKeys()).filter((key) => key.includes(owner))).toEqual([]);
  expect(await unwrap(accounts().isLogin())).toBe(false);
  expect(await unwrap(accounts().getLastAccount())).toBeFalsy();
});

test('who comes back to a sanitizer at once finds it connected', async () => {
  signedIn();
  const service = { init: jest.fn(), connect: jest.fn(), disconnect: jest.fn() };
  const enter = () => unwrap(accounts().mqttLogin(service));
  await enter();
  expect(service.connect).toHaveBeenCalledTimes(1);
  const secret = config.getMqttInfo()?.deviceAccessKeySecret;
  expect(service.connect.mock.lastCall[0].deviceAccessKeySecret).toBe(secret);
  const stored = await Promise.all((await storage.allKeys()).map((key) => storage.get(key)));
  expect(stored.join()).not.toContain(secret);

  accounts().mqttLogoutWithDelay(service, 50);
  await enter();
  await unwrap(accounts().mqttLogoutWithDelay(service, 100));
  expect(service.disconnect).toHaveBeenCalledTimes(1);

  const late = enter();
  await unwrap(accounts().mqttLogoutWithDelay(service));
  await late;
  expect(service.connect).toHaveBeenCalledTimes(2);
});
