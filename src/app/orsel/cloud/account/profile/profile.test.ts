import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { reported } from '@orsel/testing/reported';
import { files } from '@platform/files';
import { storage } from '@platform/storage';
import { simulatedWorld } from '@simulator/testing';
import { AccountController } from '../AccountController';
import { keepCertInfo, setUserInfo } from '../userRecord';

const simulated = simulatedWorld();
const phoneNumber = '13800000001';
const config = Config.getInstance();
const controller = () => AccountController.getInstance();
const receivedCode = async () => (await simulated.world.events.next('sms')).code ?? '';

/** Signed in on this phone, as after the sign-in screen. */
function signedIn() {
  const { world } = simulated;
  const account = world.account(phoneNumber);
  setUserInfo(world.signIn(account));
  keepCertInfo(phoneNumber, account.certificates[0]);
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
  const { data } = await reported<{ data: { secretCode: string } }>((to) =>
    controller().getChangePhoneNumberVerifyCode(to, ...number),
  );
  const proof = [await receivedCode(), data.secretCode] as const;
  await reported((to) => controller().checkChangePhoneNumberVerifyCode(to, ...number, ...proof));
  await reported((to) => controller().changePhoneNumber(to, ...number, ...proof));
  expect(account.owner).toBe('85285255501234');

  config.setUserInfo(null);
  expect(await reported((to) => controller().isLogin(to))).toBe(true);
  expect([config.getAccount(), config.getCountryCode()]).toEqual(number);
  expect(await reported((to) => controller().checkKeyLabelState(to))).toBe(true);
  expect(await new UserSettingDao(number[0]).getSessionPeriod()).toBe(1_000_000);
  expect(await new UserSettingDao(phoneNumber).getUser()).toBeNull();
});

describe('avatars', () => {
  const jpeg = Buffer.from('a picture of 22 bytes.').toString('base64');
  const download = (url: string) =>
    reported<{ filePath: string }>((to) => controller().downloadAvatar(to, url));
  const update = () => reported<string>((to) => controller().updateAvatar(to, 'me.jpg', jpeg));

  test('lie enciphered on the platform, and plain on the phone', async () => {
    const account = signedIn();
    const told = jest.fn();
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_UPDATE_ACCOUNT_INFO, told);
    const url = await update();
    expect([account.avatarUrl, config.getAvatar(), told.mock.lastCall]).toEqual([url, url, [url]]);

    await files.download(url, '/app/caches/x');
    const stored = Buffer.from(await files.readBase64('/app/caches/x'), 'base64');
    expect(stored.subarray(0, 16).toString('hex')).toBe('4c555450010101000000000000000000');
    expect(stored).toHaveLength(48);

    const { filePath } = await download(url);
    await files.remove(filePath);
    expect(await download(url)).toMatchObject({ filePath });
    expect(await files.readBase64(filePath)).toBe(jpeg);
  });

  test('with the same file name are told apart', async () => {
    signedIn();
    const [first, second] = [await update(), await update()];
    expect(first.split('/').at(-1)).toBe(second.split('/').at(-1));
    expect((await download(first)).filePath).not.toBe((await download(second)).filePath);
  });

  test('that arrive after a sign-out sign nobody in', async () => {
    signedIn();
    const running = update();
    await simulated.world.events.next('call', ({ title }) => title === 'GET_OSS_TOKEN');
    clearCache();
    await running;
    expect(await reported((to) => controller().isLogin(to))).toBe(false);
  });
});

test('an account is deleted with a code, once it has no devices', async () => {
  const account = signedIn();
  const ask = () => reported((to) => controller().revokeAccountReq(to));
  account.devices.push({ cardRow: () => ({}) });
  expect(await ask()).toBe(-1);
  account.devices.pop();
  expect(await ask()).toBe(0);

  const code = await receivedCode();
  await expect(reported((to) => controller().revokeAccount(to, '1'))).rejects.toBeDefined();
  expect(await reported((to) => controller().isLogin(to))).toBe(true);
  expect(await reported((to) => controller().revokeAccount(to, code))).toBe(true);
  expect(await reported((to) => controller().isLogin(to))).toBe(false);
  expect(await reported((to) => controller().getLastAccount(to))).toBeFalsy();
});

test('who comes back to a sanitizer at once finds it connected', async () => {
  signedIn();
  const service = { init: jest.fn(), connect: jest.fn(), disconnect: jest.fn() };
  const enter = () => reported((to) => controller().mqttLogin(to, service));
  await enter();
  expect(service.connect).toHaveBeenCalledTimes(1);
  const secret = config.getMqttInfo()?.deviceAccessKeySecret;
  expect(service.connect.mock.lastCall[0].deviceAccessKeySecret).toBe(secret);
  const stored = await Promise.all((await storage.allKeys()).map((key) => storage.get(key)));
  expect(stored.join()).not.toContain(secret);

  controller().mqttLogoutWithDelay(null, service, 50);
  await enter();
  await reported((to) => controller().mqttLogoutWithDelay(to, service, 100));
  expect(service.disconnect).toHaveBeenCalledTimes(1);

  const late = enter();
  await reported((to) => controller().mqttLogoutWithDelay(to, service));
  await late;
  expect(service.connect).toHaveBeenCalledTimes(2);
});
