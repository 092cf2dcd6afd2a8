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
const waitForSmsCode = async () => (await simulated.world.events.next('sms')).code ?? '';

/** Signs a user in and stores the same data as the sign-in screen. */
function signInUser() {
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

test('keeps session, key and settings when the phone number changes', async () => {
  const account = signInUser();
  new UserSettingDao(phoneNumber).setSessionPeriod(1_000_000);
  const newNumber = ['55501234', '852'] as const;
  const { secretCode } = await unwrap(accounts().getChangePhoneNumberVerifyCode(...newNumber));
  const proof = [await waitForSmsCode(), secretCode] as const;
  await unwrap(accounts().checkChangePhoneNumberVerifyCode(...newNumber, ...proof));
  // The change takes effect, but the response is lost.
  faults(simulated.world).set('CHANGE_PHONENUMBER', { cut: true });
  await unwrap(accounts().changePhoneNumber(...newNumber, ...proof));
  expect(account.fullPhoneNumber).toBe('85255501234');

  // As after a restart of the app.
  config.setUserInfo(null);
  expect(await unwrap(accounts().isLogin())).toBe(true);
  expect([config.getAccount(), config.getCountryCode()]).toEqual(newNumber);
  expect(await unwrap(accounts().checkKeyLabelState())).toBe(true);
  expect(await new UserSettingDao(newNumber[0]).getSessionPeriod()).toBe(1_000_000);
  expect(await new UserSettingDao(phoneNumber).getUser()).toBeNull();
});

describe('avatars', () => {
  const jpeg = Buffer.from('a picture of 22 bytes.').toString('base64');
  const download = async (url: string) =>
    (await unwrap(accounts().downloadAvatar(url)))?.filePath ?? 'nothing';
  const update = () => unwrap(accounts().updateAvatar('me.jpg', jpeg));

  test('are encrypted on the platform and decrypted on the phone', async () => {
    const account = signInUser();
    // The phone's clock is one hour slow. The storage accepts the upload only if the app uses the server's
    // time.
    simulated.world.clock.advance(3_600_000);
    const onAccountUpdate = jest.fn();
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, onAccountUpdate);
    const url = await update();
    expect([account.avatarUrl, config.getAvatar()]).toEqual([url, url]);
    expect(onAccountUpdate).toHaveBeenCalledTimes(1);

    await files.download(url, '/app/caches/x');
    const stored = Buffer.from(await files.readBase64('/app/caches/x'), 'base64');
    // The header: "LUTP", version, algorithm and file type.
    expect(stored.subarray(0, 16).toString('hex')).toBe('4c555450010101000000000000000000');
    expect(stored).toHaveLength(48);

    const filePath = await download(url);
    await files.remove(filePath);
    expect(await download(url)).toBe(filePath);
    expect(await files.readBase64(filePath)).toBe(jpeg);
  });

  test('with the same file name have separate copies', async () => {
    signInUser();
    const [first, second] = [await update(), await update()];
    expect(first.split('/').at(-1)).toBe(second.split('/').at(-1));
    expect(await download(first)).not.toBe(await download(second));
  });

  test('are deleted at sign-out, even if an upload finishes later', async () => {
    const { world } = simulated;
    const call = 'UPDATE_ACCOUNT_USER_AVATAR';
    const waitForRequest = () => world.events.next('call', ({ title }) => title === call);
    signInUser();
    await Promise.all([update(), waitForRequest()]);
    faults(world).set(call, { delay: 50 });
    const running = update();
    await waitForRequest();
    clearCache(); // signs out
    await running;
    expect(await unwrap(accounts().isLogin())).toBe(false);
    expect(world.phone.files.listFiles('/app')).toEqual([]);
  });
});

test('deletes an account without devices, and all of its data on the phone', async () => {
  const account = signInUser();
  await DBUtils.init(config.getUserId());
  const database = databaseKey(String(DBUtils.realName));
  new UserSettingDao(phoneNumber).setSessionPeriod(1_000_000);
  const requestDeletion = () => unwrap(accounts().revokeAccountReq());
  // -1: the account still has devices. 0: the cloud has sent a code.
  account.devices.push({ cardRow: () => ({}) });
  expect(await requestDeletion()).toBe(-1);
  account.devices.pop();
  expect(await requestDeletion()).toBe(0);

  const code = await waitForSmsCode();
  await expect(unwrap(accounts().revokeAccount('1'))).rejects.toBeDefined();
  expect(await unwrap(accounts().isLogin())).toBe(true);
  // The file is written shortly after the last change to the database.
  while (!(await databaseFiles().read(database))) {
    await new Promise(setImmediate);
  }
  faults(simulated.world).set('SUBMIT_REVOKE_ACCOUNT', { cut: true, times: 1 });
  expect(await unwrap(accounts().revokeAccount(code))).toBe(true);
  // A second attempt after a lost response succeeds too.
  expect(await unwrap(accounts().revokeAccount(code))).toBe(true);
  expect(await databaseFiles().read(database)).toBeUndefined();
  const owner = String(CommonUtils.encryptAccount(phoneNumber));
  expect((await storage.allKeys()).filter((key) => key.includes(owner))).toEqual([]);
  expect(await unwrap(accounts().isLogin())).toBe(false);
  expect(await unwrap(accounts().getLastAccount())).toBeFalsy();
});

test.each([
  ['LOGOUT', () => accounts().logout()],
  ['SUBMIT_REVOKE_ACCOUNT', (code: string) => accounts().revokeAccount(code)],
])('a late response to %s does not sign the next user out', async (call, endAccountUse) => {
  const { world } = simulated;
  signInUser();
  await unwrap(accounts().revokeAccountReq());
  const code = await waitForSmsCode();
  faults(world).set(call, { delay: 50 });
  const running = unwrap<unknown>(endAccountUse(code));
  await world.events.next('call', ({ title }) => title === call);
  // Another request has failed because the session has ended.
  clearCache();
  const next = world.signIn(world.account('13800000002'));
  setUserInfo(next);
  await DBUtils.init(String(next.userId));
  await running;
  expect(await new UserSettingDao(next.account).getUser()).not.toBeNull();
  expect(DBUtils.realName).toBe(`realm/${next.userId}`);
});

test('the next login cancels a delayed MQTT logout, and a logout cancels a pending login', async () => {
  signInUser();
  const service = { init: jest.fn(), connect: jest.fn(), disconnect: jest.fn() };
  const login = () => unwrap(accounts().mqttLogin(service));
  await login();
  expect(service.connect).toHaveBeenCalledTimes(1);
  const secret = config.getMqttInfo()?.deviceAccessKeySecret;
  expect(service.connect.mock.lastCall[0].deviceAccessKeySecret).toBe(secret);
  const stored = await Promise.all((await storage.allKeys()).map((key) => storage.get(key)));
  expect(stored.join()).not.toContain(secret);

  accounts().mqttLogoutWithDelay(service, 50);
  await login();
  await unwrap(accounts().mqttLogoutWithDelay(service, 100));
  expect(service.disconnect).toHaveBeenCalledTimes(1);

  const pendingLogin = login();
  await unwrap(accounts().mqttLogoutWithDelay(service));
  await pendingLogin;
  expect(service.connect).toHaveBeenCalledTimes(2);
});
