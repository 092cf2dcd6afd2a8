import { CommonUtils } from '../utils/CommonUtils';
import { isEncryptedAccount } from './encryptedAccount';
import { globalSettings, type PromptThrottle } from './globalSettings';
import { SettingStorage } from './SettingStorage';
import { getAllKeys, removeDataWithKeys } from './StorageUtils';

/** Clock times before the app's release must be wrong. */
const EARLIEST_VALID_TIME = Date.UTC(2026, 0);

/** Settings of the installation. They are kept after a sign-out. */
export class GlobalSettingDao extends SettingStorage {
  /** True once the user has accepted the privacy policy. */
  getPrivacy = () => this.read(globalSettings.USER_PRIVACY_POLICY);
  setPrivacy = (accepted: boolean) => this.write(globalSettings.USER_PRIVACY_POLICY, accepted);

  /** Not used. */
  getFirstUpgrade = () => this.read(globalSettings.FIRST_UPGRADE_NOTIFICATION_DIALOG);
  setFirstUpgrade = (shown: boolean) =>
    this.write(globalSettings.FIRST_UPGRADE_NOTIFICATION_DIALOG, shown);

  /** How often the app has skipped the prompt for an update. */
  getAPPUpgradeDialogCount = () => this.read(globalSettings.UPDATE_APP_NEED_DIALOG);
  setAPPUpgradeDialogCount = (count: number, innerVersion: PromptThrottle['innerVersion']) =>
    this.write(globalSettings.UPDATE_APP_NEED_DIALOG, { count, innerVersion });

  /** How often the app has skipped the prompt to allow notifications. */
  getAPPOpenNotificationPageDialogCount = () =>
    this.read(globalSettings.APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG);
  setAPPOpenNotificationPageDialogCount = (
    count: number,
    innerVersion: PromptThrottle['innerVersion'],
  ) => this.write(globalSettings.APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG, { count, innerVersion });

  /** The catalogue of all device models. */
  getDevicesProfile = () => this.read(globalSettings.DEVICES_PROFILE);
  setDevicesProfile = (catalogue: unknown) => this.write(globalSettings.DEVICES_PROFILE, catalogue);
  getDevicesProfileUpdateTime = () => this.read(globalSettings.DEVICES_PROFILE_LAST_UPDATE_TIME);
  setDevicesProfileUpdateTime = (time: number) =>
    this.write(globalSettings.DEVICES_PROFILE_LAST_UPDATE_TIME, time);

  // In the next three groups, `key` is a device's `deviceModel` followed by its `devId`.

  getDeviceProfile = (key: string) => this.read(globalSettings.DEVICE_PROFILE, key);
  setDeviceProfile = (key: string, profile: unknown) =>
    this.write(globalSettings.DEVICE_PROFILE, profile, key);
  getDeviceProfileUpdateTime = (key: string) =>
    this.read(globalSettings.DEVICE_PROFILE_LAST_UPDATE_TIME, key);
  setDeviceProfileUpdateTime = (key: string, time: number) =>
    this.write(globalSettings.DEVICE_PROFILE_LAST_UPDATE_TIME, time, key);

  getFeaturesProfile = (key: string) => this.read(globalSettings.FEATURES_PROFILE, key);
  setFeaturesProfile = (key: string, profile: unknown) =>
    this.write(globalSettings.FEATURES_PROFILE, profile, key);
  getFeaturesProfileUpdateTime = (key: string) =>
    this.read(globalSettings.FEATURES_PROFILE_LAST_UPDATE_TIME, key);
  setFeaturesProfileUpdateTime = (key: string, time: number) =>
    this.write(globalSettings.FEATURES_PROFILE_LAST_UPDATE_TIME, time, key);

  getUIProfile = (key: string) => this.read(globalSettings.UI_PROFILE, key);
  setUIProfile = (key: string, profile: unknown) =>
    this.write(globalSettings.UI_PROFILE, profile, key);
  getUIProfileUpdateTime = (key: string) =>
    this.read(globalSettings.UI_PROFILE_LAST_UPDATE_TIME, key);
  setUIProfileUpdateTime = (key: string, time: number) =>
    this.write(globalSettings.UI_PROFILE_LAST_UPDATE_TIME, time, key);

  /** Despite its name, true if this version of the app has been opened before. */
  isFirstOpenCurrentVersionApp = (version: string) =>
    this.read(globalSettings.FIRST_OPEN_SPECIFIED_VERSION_APP, version);
  setFirstOpenCurrentVersionApp = (version: string) =>
    this.write(globalSettings.FIRST_OPEN_SPECIFIED_VERSION_APP, true, version);

  /** True once the user has signed in with version 7.6.22 or newer. Otherwise the user must sign in again. */
  getLoginAgainNewVersionApp = () => this.read(globalSettings.LOGIN_AGAIN_70622_VERSION_APP);
  setLoginAgainNewVersionApp = (done: boolean) =>
    this.write(globalSettings.LOGIN_AGAIN_70622_VERSION_APP, done);

  /** `key`: the encrypted account, followed by the sanitizer's serial number. */
  getDeviceUploadRecordTime = (key: string) =>
    this.read(globalSettings.DEVICE_UPLOAD_RECORD_TIME, key);
  setDeviceUploadRecordTime = (key: string, day: string) =>
    this.write(globalSettings.DEVICE_UPLOAD_RECORD_TIME, day, key);

  /** The language that the app last reported to the cloud. */
  getAppLocalLanguage = () => this.read(globalSettings.APP_LOCAL_LANGUAGE);
  setAppLocalLanguage = (code: string) => this.write(globalSettings.APP_LOCAL_LANGUAGE, code);

  /** Not used. */
  getConnectApGuideStatus = () => this.read(globalSettings.CONNECT_AP_TIP_DIALOG_STATUS);
  setConnectApGuideStatus = (shown: boolean) =>
    this.write(globalSettings.CONNECT_AP_TIP_DIALOG_STATUS, shown);

  getAnnouncementHasShow = (key: string) => this.read(globalSettings.ANNOUNCEMENT_HAS_SHOWN, key);
  setAnnouncementHasShow = (key: string) =>
    this.write(globalSettings.ANNOUNCEMENT_HAS_SHOWN, true, key);

  getLastPressTime = async () => (await this.read(globalSettings.LAST_PRESS_TIME)) ?? Date.now();
  setLastPressTime = (time: number) => {
    // The clock may be years behind after the battery was empty. Once it is right again, the user would
    // seem to have been idle for years.
    if (time > EARLIEST_VALID_TIME) {
      this.write(globalSettings.LAST_PRESS_TIME, time);
    }
  };

  getQEVLoginFailCount = () => this.read(globalSettings.QEV_LOGIN_FAIL_COUNT);
  setQEVLoginFailCount = (count: number) => this.write(globalSettings.QEV_LOGIN_FAIL_COUNT, count);
  getQEVLoginFailTime = () => this.read(globalSettings.LAST_QEV_LOGIN_FAIL_TIME);
  setQEVLoginFailTime = (time: number) => this.write(globalSettings.LAST_QEV_LOGIN_FAIL_TIME, time);
  getLastQEVLoginLockedTime = () => this.read(globalSettings.LAST_QEV_LOGIN_LOCKED_TIME);
  setLastQEVLoginLockedTime = (time: number) =>
    this.write(globalSettings.LAST_QEV_LOGIN_LOCKED_TIME, time);

  getPicturesRemovedTime = () => this.read(globalSettings.PICTURES_REMOVED_TIME);
  setPicturesRemovedTime = (time: number) => this.write(globalSettings.PICTURES_REMOVED_TIME, time);

  getUserStorageDataMoved = () => this.read(globalSettings.USER_STORAGE_DATA_MOVED);
  setUserStorageDataMoved = (moved: boolean) =>
    this.write(globalSettings.USER_STORAGE_DATA_MOVED, moved);

  getDeviceConfigInfo = (deviceId: string) =>
    this.read(globalSettings.DEVICE_CONFIG_INFO, deviceId);
  setDeviceConfigInfo = (deviceId: string, info: unknown) =>
    this.write(globalSettings.DEVICE_CONFIG_INFO, info, deviceId);

  async getLastAccount(): Promise<string | null> {
    const stored = await this.read(globalSettings.LAST_ACCOUNT);
    if (!stored || isEncryptedAccount(stored)) {
      return CommonUtils.decryptAccount(stored);
    }
    // Replaces the plain text of an older version.
    this.setLastAccount(stored);
    return stored;
  }

  /** `countryCode` is the country's calling code. */
  setLastAccount(account: string | null, countryCode = '') {
    this.write(globalSettings.LAST_ACCOUNT, CommonUtils.encryptAccount(account));
    this.setLastCountryCode(countryCode);
  }

  getLastCountryCode = () => this.read(globalSettings.LAST_COUNTRY_CODE);
  setLastCountryCode = (code = '') => this.write(globalSettings.LAST_COUNTRY_CODE, code);

  /** Deletes all cached profiles and their update times, which have the same key prefixes. */
  async removeProfileData(): Promise<void> {
    const { DEVICES_PROFILE, DEVICE_PROFILE, FEATURES_PROFILE, UI_PROFILE } = globalSettings;
    const profiles = [DEVICES_PROFILE, DEVICE_PROFILE, FEATURES_PROFILE, UI_PROFILE];
    const keys = await getAllKeys();
    await removeDataWithKeys(
      keys.filter((key) => profiles.some((profile) => key.startsWith(profile.key))),
    );
  }
}

export const globalSettingDao = new GlobalSettingDao();
