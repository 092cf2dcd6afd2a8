import { CommonUtils } from '../utils/CommonUtils';
import { isEncryptedAccount } from './encryptedAccount';
import { type PromptThrottle, globalSettings as table } from './globalSettings';
import { SettingStorage } from './SettingStorage';
import { getAllKeys, removeDataWithKeys } from './StorageUtils';

/** Clock times before the app's release must be wrong. */
const EARLIEST_VALID_TIME = Date.UTC(2026, 0);

/** Settings of the installation. They are kept after a sign-out. */
export class GlobalSettingDao extends SettingStorage {
  getPrivacy = () => this.read(table.USER_PRIVACY_POLICY);
  setPrivacy = (accepted: boolean) => this.write(table.USER_PRIVACY_POLICY, accepted);

  getFirstUpgrade = () => this.read(table.FIRST_UPGRADE_NOTIFICATION_DIALOG);
  setFirstUpgrade = (shown: boolean) => this.write(table.FIRST_UPGRADE_NOTIFICATION_DIALOG, shown);

  getAPPUpgradeDialogCount = () => this.read(table.UPDATE_APP_NEED_DIALOG);
  setAPPUpgradeDialogCount = (count: number, innerVersion: PromptThrottle['innerVersion']) =>
    this.write(table.UPDATE_APP_NEED_DIALOG, { count, innerVersion });

  getAPPOpenNotificationPageDialogCount = () =>
    this.read(table.APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG);
  setAPPOpenNotificationPageDialogCount = (
    count: number,
    innerVersion: PromptThrottle['innerVersion'],
  ) => this.write(table.APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG, { count, innerVersion });

  getDevicesProfile = () => this.read(table.DEVICES_PROFILE);
  setDevicesProfile = (catalogue: unknown) => this.write(table.DEVICES_PROFILE, catalogue);
  getDevicesProfileUpdateTime = () => this.read(table.DEVICES_PROFILE_LAST_UPDATE_TIME);
  setDevicesProfileUpdateTime = (time: number) =>
    this.write(table.DEVICES_PROFILE_LAST_UPDATE_TIME, time);

  getDeviceProfile = (key: string) => this.read(table.DEVICE_PROFILE, key);
  setDeviceProfile = (key: string, profile: unknown) =>
    this.write(table.DEVICE_PROFILE, profile, key);
  getDeviceProfileUpdateTime = (key: string) =>
    this.read(table.DEVICE_PROFILE_LAST_UPDATE_TIME, key);
  setDeviceProfileUpdateTime = (key: string, time: number) =>
    this.write(table.DEVICE_PROFILE_LAST_UPDATE_TIME, time, key);

  getFeaturesProfile = (key: string) => this.read(table.FEATURES_PROFILE, key);
  setFeaturesProfile = (key: string, profile: unknown) =>
    this.write(table.FEATURES_PROFILE, profile, key);
  getFeaturesProfileUpdateTime = (key: string) =>
    this.read(table.FEATURES_PROFILE_LAST_UPDATE_TIME, key);
  setFeaturesProfileUpdateTime = (key: string, time: number) =>
    this.write(table.FEATURES_PROFILE_LAST_UPDATE_TIME, time, key);

  getUIProfile = (key: string) => this.read(table.UI_PROFILE, key);
  setUIProfile = (key: string, profile: unknown) => this.write(table.UI_PROFILE, profile, key);
  getUIProfileUpdateTime = (key: string) => this.read(table.UI_PROFILE_LAST_UPDATE_TIME, key);
  setUIProfileUpdateTime = (key: string, time: number) =>
    this.write(table.UI_PROFILE_LAST_UPDATE_TIME, time, key);

  /** Despite its name, true if this version of the app has been opened before. Not used at present. */
  isFirstOpenCurrentVersionApp = (version: string) =>
    this.read(table.FIRST_OPEN_SPECIFIED_VERSION_APP, version);
  setFirstOpenCurrentVersionApp = (version: string) =>
    this.write(table.FIRST_OPEN_SPECIFIED_VERSION_APP, true, version);

  getLoginAgainNewVersionApp = () => this.read(table.LOGIN_AGAIN_70622_VERSION_APP);
  setLoginAgainNewVersionApp = (done: boolean) =>
    this.write(table.LOGIN_AGAIN_70622_VERSION_APP, done);

  /** `key` begins with the encrypted account, so that it doesn't contain the phone number. */
  getDeviceUploadRecordTime = (key: string) => this.read(table.DEVICE_UPLOAD_RECORD_TIME, key);
  setDeviceUploadRecordTime = (key: string, day: string) =>
    this.write(table.DEVICE_UPLOAD_RECORD_TIME, day, key);

  getAppLocalLanguage = () => this.read(table.APP_LOCAL_LANGUAGE);
  setAppLocalLanguage = (code: string) => this.write(table.APP_LOCAL_LANGUAGE, code);

  getConnectApGuideStatus = () => this.read(table.CONNECT_AP_TIP_DIALOG_STATUS);
  setConnectApGuideStatus = (shown: boolean) =>
    this.write(table.CONNECT_AP_TIP_DIALOG_STATUS, shown);

  getAnnouncementHasShow = (key: string) => this.read(table.ANNOUNCEMENT_HAS_SHOWN, key);
  setAnnouncementHasShow = (key: string) => this.write(table.ANNOUNCEMENT_HAS_SHOWN, true, key);

  /** Defaults to the current time. */
  getLastPressTime = async () => (await this.read(table.LAST_PRESS_TIME)) ?? Date.now();
  setLastPressTime = (time: number) => {
    // The clock may be years behind after the battery was empty. Once it is right again, the user would
    // seem to have been idle for years.
    if (time > EARLIEST_VALID_TIME) {
      this.write(table.LAST_PRESS_TIME, time);
    }
  };

  getQEVLoginFailCount = () => this.read(table.QEV_LOGIN_FAIL_COUNT);
  setQEVLoginFailCount = (count: number) => this.write(table.QEV_LOGIN_FAIL_COUNT, count);
  getQEVLoginFailTime = () => this.read(table.LAST_QEV_LOGIN_FAIL_TIME);
  setQEVLoginFailTime = (time: number) => this.write(table.LAST_QEV_LOGIN_FAIL_TIME, time);
  getLastQEVLoginLockedTime = () => this.read(table.LAST_QEV_LOGIN_LOCKED_TIME);
  setLastQEVLoginLockedTime = (time: number) => this.write(table.LAST_QEV_LOGIN_LOCKED_TIME, time);

  getPicturesRemovedTime = () => this.read(table.PICTURES_REMOVED_TIME);
  setPicturesRemovedTime = (time: number) => this.write(table.PICTURES_REMOVED_TIME, time);

  getUserStorageDataMoved = () => this.read(table.USER_STORAGE_DATA_MOVED);
  setUserStorageDataMoved = (moved: boolean) => this.write(table.USER_STORAGE_DATA_MOVED, moved);

  getDeviceConfigInfo = (deviceId: string) => this.read(table.DEVICE_CONFIG_INFO, deviceId);
  setDeviceConfigInfo = (deviceId: string, info: unknown) =>
    this.write(table.DEVICE_CONFIG_INFO, info, deviceId);

  /** The phone number of the last sign-in, decrypted. */
  async getLastAccount(): Promise<string | null> {
    const stored = await this.read(table.LAST_ACCOUNT);
    if (!stored || isEncryptedAccount(stored)) {
      return CommonUtils.decryptAccount(stored);
    }
    this.setLastAccount(stored);
    return stored;
  }

  /** `countryCode` is the country's dialling code. */
  setLastAccount(account: string | null, countryCode = '') {
    this.write(table.LAST_ACCOUNT, CommonUtils.encryptAccount(account));
    this.setLastCountryCode(countryCode);
  }

  /** Empty if an older version has stored the account. */
  getLastCountryCode = () => this.read(table.LAST_COUNTRY_CODE);
  setLastCountryCode = (code = '') => this.write(table.LAST_COUNTRY_CODE, code);

  /** Deletes all cached profiles and their update times, which have the same key prefixes. */
  async removeProfileData(): Promise<void> {
    const { DEVICES_PROFILE, DEVICE_PROFILE, FEATURES_PROFILE, UI_PROFILE } = table;
    const profiles = [DEVICES_PROFILE, DEVICE_PROFILE, FEATURES_PROFILE, UI_PROFILE];
    const keys = await getAllKeys();
    await removeDataWithKeys(
      keys.filter((key) => profiles.some((profile) => key.startsWith(profile.key))),
    );
  }
}

export const globalSettingDao = new GlobalSettingDao();
