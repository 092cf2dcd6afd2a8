import { setWorld } from '@platform/simulated/world';
import { storage } from '@platform/storage';
import { CommonUtils } from '../utils/CommonUtils';
import { globalSettingDao } from './globalSettingDao';
import { migrationUserData } from './StorageUtils';
import { UserSettingDao } from './UserSettingDao';

const ACCOUNT = '13912345678';

// Each simulated world has its own storage.
let worlds = 0;
beforeEach(() => {
  worlds += 1;
  setWorld({ id: `settings-${worlds}`, simulator: '' });
});

async function allStoredValues() {
  const keys = await storage.allKeys();
  return Object.fromEntries(
    await Promise.all(keys.map(async (key) => [key, await storage.get(key)])),
  );
}

describe('global settings', () => {
  test('returns default values if values are missing or damaged', async () => {
    await storage.set('qev_login_fail_count', '{no json');
    await storage.set('last_account', '5');
    await storage.set('user_privacy_policy_1', '"yes"');
    await storage.set('update_app_need_dialog', '[]');
    // `Number` throws for this object.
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

  test('reads a value right after it was set, and truncates integers', async () => {
    globalSettingDao.setPrivacy(true);
    globalSettingDao.setDeviceProfileUpdateTime('J2-77', 1700000000000.5);
    expect(await globalSettingDao.getPrivacy()).toBe(true);
    expect(await globalSettingDao.getDeviceProfileUpdateTime('J2-77')).toBe(1700000000000);
    expect(await globalSettingDao.getDeviceProfileUpdateTime('J2-78')).toBe(0);
  });

  test('encrypts the last account, even if an older version stored it as plain text', async () => {
    await storage.set('last_account', JSON.stringify(ACCOUNT));
    expect(await globalSettingDao.getLastAccount()).toBe(ACCOUNT);
    expect(await storage.get('last_account')).not.toContain(ACCOUNT);
    expect(await globalSettingDao.getLastAccount()).toBe(ACCOUNT);
    globalSettingDao.setLastAccount('');
    expect(await globalSettingDao.getLastAccount()).toBeNull();
  });

  test('removes profiles, but no other settings', async () => {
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

describe('user settings', () => {
  test('keeps accounts separate, without phone numbers in the keys', async () => {
    const user = new UserSettingDao(ACCOUNT);
    user.setSessionPeriod(600000);
    user.setCurrentLockSn('0A1B');
    user.setD1LockWarnMsgTime('0A1B', 1700000000000);
    new UserSettingDao(null).setSessionPeriod(1);
    expect(await user.getSessionPeriod()).toBe(600000);
    expect(await user.getCurrentLockSn()).toBe('0A1B');
    expect(await user.getD1LockWarnMsgTime('0A1B')).toBe(1700000000000);
    // The default is 15 days.
    expect(await new UserSettingDao('13912345679').getSessionPeriod()).toBe(1296000000);
    expect(await storage.get('nullsession_period')).toBe('1');
    expect((await storage.allKeys()).join()).not.toContain(ACCOUNT);
  });

  test('turns off a prompt per device, and a reminder per period', async () => {
    const user = new UserSettingDao(ACCOUNT);
    // Ignored, because the list must contain strings.
    await storage.set(`${CommonUtils.encryptAccount(ACCOUNT)}SHOW_POWER_SAVE_DEVICE_LIST`, '[77]');
    expect(await user.getNoShowPowerSavePopDeviceList()).toEqual([]);
    await user.setNoShowPowerSavePopDevice('77');
    await user.setNoShowPowerSavePopDevice('77');
    expect(await user.getNoShowPowerSavePopDeviceList()).toEqual(['77']);

    user.setShowServiceReminders({ orderId: 'A', begin: 1 });
    expect(await user.getShowServiceReminders({ orderId: 'A', begin: 1 })).toBe(false);
    expect(await user.getShowServiceReminders({ orderId: 'A', begin: 2 })).toBe(true);
  });
});

describe('migration of user settings', () => {
  const encrypted = CommonUtils.encryptAccount(ACCOUNT);

  test('moves values to keys with the encrypted account', async () => {
    await storage.set(`${ACCOUNT}user_lock_pubkey0A1B`, '"04ff"');
    await storage.set(`${ACCOUNT}session_period`, '600000');
    await storage.set(`${ACCOUNT}PWD_FREE_ENABLE`, '0');
    await storage.set('_user_json', 'null');
    await storage.set('user_privacy_policy_1', 'true');
    const moved = {
      [`${encrypted}user_lock_pubkey0A1B`]: '"04ff"',
      [`${encrypted}session_period`]: '600000',
      // Not moved: older versions didn't have this setting.
      [`${ACCOUNT}PWD_FREE_ENABLE`]: '0',
      // Without an account, the new key begins with "null".
      null_user_json: 'null',
      user_privacy_policy_1: 'true',
    };
    expect(await migrationUserData()).toBe(true);
    expect(await allStoredValues()).toEqual(moved);
    expect(await migrationUserData()).toBe(true);
    expect(await allStoredValues()).toEqual(moved);
  });

  test('retries a failed move at the next start, but keeps newer values', async () => {
    await storage.set(`${ACCOUNT}session_period`, '600000');
    await storage.set(`${ACCOUNT}user_current_lock_sn`, '0A1B');
    jest.spyOn(storage, 'set').mockRejectedValueOnce(new Error('disk full'));
    expect(await migrationUserData()).toBe(false);
    expect(await allStoredValues()).toEqual({
      [`${ACCOUNT}session_period`]: '600000',
      [`${encrypted}user_current_lock_sn`]: '0A1B',
    });

    new UserSettingDao(ACCOUNT).setSessionPeriod(700000);
    expect(await migrationUserData()).toBe(true);
    expect(await allStoredValues()).toEqual({
      [`${encrypted}session_period`]: '700000',
      [`${encrypted}user_current_lock_sn`]: '0A1B',
    });
  });
});
