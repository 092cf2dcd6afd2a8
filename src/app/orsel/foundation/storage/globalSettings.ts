import { settings } from '../settings';
import { integerSetting, jsonSetting } from './StoredSetting';

/**
 * Limits how often the app shows a prompt. After the prompt has appeared, the app skips it several times,
 * unless `innerVersion` changes.
 */
export interface PromptThrottle {
  /** How many times the app has skipped the prompt. */
  readonly count: number;
  /** Build number of the offered update. For the notification prompt, the version of the app. */
  readonly innerVersion: number | string;
}

const initialThrottle: PromptThrottle = { count: 0, innerVersion: 0 };
const { appId } = settings;

/**
 * Settings of the installation. The third argument of `jsonSetting` is an example of the stored type, if the
 * default value isn't one.
 */
export const globalSettings = {
  LAST_ACCOUNT: jsonSetting<string | null>('last_account', null, ''),
  LAST_COUNTRY_CODE: jsonSetting('last_country_code', ''),
  UPDATE_APP_NEED_DIALOG: jsonSetting('update_app_need_dialog', initialThrottle),
  /**
   * True once the user has signed in with version 7.6.22 or newer. Older versions created no key in the key
   * service, so their users must sign in again.
   */
  LOGIN_AGAIN_70622_VERSION_APP: jsonSetting('login_again_70622_version_app', false),
  APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG: jsonSetting(
    'app_notification_not_open_need_dialog',
    initialThrottle,
  ),
  USER_PRIVACY_POLICY: jsonSetting('user_privacy_policy_1', false),
  FIRST_UPGRADE_NOTIFICATION_DIALOG: jsonSetting('first_upgrade_notification_dialog', false),
  APP_LOCAL_LANGUAGE: jsonSetting('app_local_language', ''),
  CONNECT_AP_TIP_DIALOG_STATUS: jsonSetting('connect_ap_tip_dialog_status', false),
  /** Time of the last touch. Used to sign out idle users. */
  LAST_PRESS_TIME: jsonSetting<number | null>('last_press_time', null, 0),
  // Errors of the key service (QEV) during sign-in. Five of them block sign-in on this phone for a day.
  QEV_LOGIN_FAIL_COUNT: jsonSetting('qev_login_fail_count', 0),
  LAST_QEV_LOGIN_FAIL_TIME: jsonSetting('qev_login_fail_time', 0),
  LAST_QEV_LOGIN_LOCKED_TIME: jsonSetting('last_qev_login_locked_time', 0),
  PICTURES_REMOVED_TIME: jsonSetting('pictures_removed_time', 0),
  /** True once `migrationUserData` has succeeded. */
  USER_STORAGE_DATA_MOVED: jsonSetting('user_storage_data_removed', false),

  /** The catalogue of all device models. */
  DEVICES_PROFILE: jsonSetting<unknown>(`${appId}devices_profile`, null),
  DEVICES_PROFILE_LAST_UPDATE_TIME: integerSetting(`${appId}devices_profile_last_update_time`),

  // These have one value per device, model or app version, whose ID is appended to the key.
  DEVICE_PROFILE: jsonSetting<unknown>(`${appId}device_profile`, null),
  DEVICE_PROFILE_LAST_UPDATE_TIME: integerSetting(`${appId}device_profile_last_update_time`),
  FEATURES_PROFILE: jsonSetting<unknown>(`${appId}features_profile`, null),
  FEATURES_PROFILE_LAST_UPDATE_TIME: integerSetting(`${appId}features_profile_last_update_time`),
  UI_PROFILE: jsonSetting<unknown>(`${appId}ui_profile`, null),
  UI_PROFILE_LAST_UPDATE_TIME: integerSetting(`${appId}ui_profile_last_update_time`),
  /** Configuration that a General lock has reported. */
  DEVICE_CONFIG_INFO: jsonSetting<unknown>('device_config_info', null),
  /** True once this version of the app has been opened. */
  FIRST_OPEN_SPECIFIED_VERSION_APP: jsonSetting('first_open_specified_version_app_', false),

  // For these two, the caller passes the whole key.

  /** Day on which the sanitizer's run record was last uploaded. */
  DEVICE_UPLOAD_RECORD_TIME: jsonSetting('', ''),
  ANNOUNCEMENT_HAS_SHOWN: jsonSetting('', false),
};
