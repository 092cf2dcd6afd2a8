import { setWorld } from '@platform/simulated/world';
import { storage } from '@platform/storage';
import { CommonUtils } from '../utils/CommonUtils';
import { globalSettingDao } from './globalSettingDao';
import { migrationUserData } from './StorageUtils';
import { UserSettingDao } from './UserSettingDao';

const ACCOUNT = '13912345678';

let worlds = 0;
beforeEach(() => {
  worlds += 1;
  setWorld({ id: `settings-${worlds}`, simulator: '' });
});

async function everything() {
  const keys = await storage.allKeys();
  return Object.fromEntries(
    await Promise.all(keys.map(async (key) => [key, await storage.get(key)])),
  );
}

describe('settings of the installation', () => {
  test('a fresh installation, and one with damaged values, give the defaults', async () => {
    await storage.set('qev_login_fail_count', '{no json');
    await storage.set('last_account', '5');
    await storage.set('user_privacy_policy_1', '"yes"');
    await storage.set('update_app_need_dialog', '[]');
    await storage.set('10001devices_profile_last_update_time', '{"valueOf":1,"toString":1}');
    const before = Date.now();
    expect(await globalSettingDao.getQEVLoginFailCount()).toBe(0);
    expect(await globalSettingDao.getPrivacy()).toBe(false);
    expect(await globalSettingDao.getDevicesProfileUpdateTime()).toBe(0);
    expect(await globalSettingDao.getLastAccount()).toBeNull();
    expect(await globalSettingDao.getAPPUpgradeDialogCount()).toEqual({
      count: 0,
      innerVersion: 0,
    });
    expect(await globalSettingDao.getLastPressTime()).toBeGreaterThanOrEqual(before);
  });

  test('a setter need not be waited for', async () => {
    globalSettingDao.setPrivacy(true);
    globalSettingDao.setDeviceProfileUpdateTime('J2-77', 1700000000000.5);
    expect(await globalSettingDao.getPrivacy()).toBe(true);
    expect(await globalSettingDao.getDeviceProfileUpdateTime('J2-77')).toBe(1700000000000);
    expect(await globalSettingDao.getDeviceProfileUpdateTime('J2-78')).toBe(0);
  });

  test('the last account is stored encrypted, also one that an older version left plain', async () => {
    await storage.set('last_account', JSON.stringify(ACCOUNT));
    expect(await globalSettingDao.getLastAccount()).toBe(ACCOUNT);
    expect(await storage.get('last_account')).not.toContain(ACCOUNT);
    expect(await globalSettingDao.getLastAccount()).toBe(ACCOUNT);
    globalSettingDao.setLastAccount('');
    expect(await globalSettingDao.getLastAccount()).toBeNull();
  });

  test('removing the profiles leaves everything else', async () => {
    globalSettingDao.setDevicesProfile([{ DeviceModel: 'J2' }]);
    globalSettingDao.setDevicesProfileUpdateTime(5);
    globalSettingDao.setFeaturesProfile('J2-77', {});
    globalSettingDao.setUIProfileUpdateTime('J2-77', 5);
    globalSettingDao.setDeviceConfigInfo('77', { snapTime: 3 });
    globalSettingDao.setAnnouncementHasShow('42-1');
    await globalSettingDao.removeProfileData();
    expect(await storage.allKeys()).toEqual(['device_config_info77', '42-1']);
  });
});

describe('settings of an account', () => {
  test('are nobody else’s, and their keys hold no phone number', async () => {
    const own = new UserSettingDao(ACCOUNT);
    own.setSessionPeriod(600000);
    own.setCurrentLockSn('0A1B');
    own.setD1LockWarnMsgTime('0A1B', 1700000000000);
    new UserSettingDao(null).setSessionPeriod(1);
    expect(await own.getSessionPeriod()).toBe(600000);
    expect(await own.getCurrentLockSn()).toBe('0A1B');
    expect(await own.getD1LockWarnMsgTime('0A1B')).toBe(1700000000000);
    expect(await new UserSettingDao('13912345679').getSessionPeriod()).toBe(1296000000);
    expect(await storage.get('nullsession_period')).toBe('1');
    expect((await storage.allKeys()).join()).not.toContain(ACCOUNT);
  });

  test('a prompt is switched off once for each device, a reminder for each period', async () => {
    const own = new UserSettingDao(ACCOUNT);
    await storage.set(`${CommonUtils.encryptAccount(ACCOUNT)}SHOW_POWER_SAVE_DEVICE_LIST`, '[77]');
    expect(await own.getNoShowPowerSavePopDeviceList()).toEqual([]);
    await own.setNoShowPowerSavePopDevice('77');
    await own.setNoShowPowerSavePopDevice('77');
    expect(await own.getNoShowPowerSavePopDeviceList()).toEqual(['77']);

    own.setShowServiceReminders({ orderId: 'A', begin: 1 });
    expect(await own.getShowServiceReminders({ orderId: 'A', begin: 1 })).toBe(false);
    expect(await own.getShowServiceReminders({ orderId: 'A', begin: 2 })).toBe(true);
  });
});

describe('keys of older versions', () => {
  const encrypted = CommonUtils.encryptAccount(ACCOUNT);

  test('move under the encrypted account, whatever follows them', async () => {
    await storage.set(`${ACCOUNT}user_lock_pubkey0A1B`, '"04ff"');
    await storage.set(`${ACCOUNT}session_period`, '600000');
    await storage.set(`${ACCOUNT}PWD_FREE_ENABLE`, '0');
    await storage.set('_user_json', 'null');
    await storage.set('user_privacy_policy_1', 'true');
    const moved = {
      [`${encrypted}user_lock_pubkey0A1B`]: '"04ff"',
      [`${encrypted}session_period`]: '600000',
      [`${ACCOUNT}PWD_FREE_ENABLE`]: '0',
      null_user_json: 'null',
      user_privacy_policy_1: 'true',
    };
    expect(await migrationUserData()).toBe(true);
    expect(await everything()).toEqual(moved);
    expect(await migrationUserData()).toBe(true);
    expect(await everything()).toEqual(moved);
  });

  test('one that fails stays for the next start, and then gives way to newer values', async () => {
    await storage.set(`${ACCOUNT}session_period`, '600000');
    await storage.set(`${ACCOUNT}user_current_lock_sn`, '0A1B');
    jest.spyOn(storage, 'set').mockRejectedValueOnce(new Error('disk full'));
    expect(await migrationUserData()).toBe(false);
    expect(await everything()).toEqual({
      [`${ACCOUNT}session_period`]: '600000',
      [`${encrypted}user_current_lock_sn`]: '0A1B',
    });

    new UserSettingDao(ACCOUNT).setSessionPeriod(700000);
    expect(await migrationUserData()).toBe(true);
    expect(await everything()).toEqual({
      [`${encrypted}session_period`]: '700000',
      [`${encrypted}user_current_lock_sn`]: '0A1B',
    });
  });
});
