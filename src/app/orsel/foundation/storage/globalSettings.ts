import { settings } from '../settings';
import { integer, json } from './StoredSetting';

/** How many times in a row a prompt was held back, and for which version. */
export interface PromptThrottle {
  readonly count: number;
  readonly innerVersion: number | string;
}

const neverPrompted: PromptThrottle = { count: 0, innerVersion: 0 };
const { appId } = settings;

/** What belongs to the installation. */
export const globalSettings = {
  LAST_ACCOUNT: json<string | null>('last_account', null, ''),
  LAST_COUNTRY_CODE: json('last_country_code', ''),
  UPDATE_APP_NEED_DIALOG: json('update_app_need_dialog', neverPrompted),
  LOGIN_AGAIN_70622_VERSION_APP: json('login_again_70622_version_app', false),
  APP_NOTIFICATION_NOT_OPEN_NEED_DIALOG: json(
    'app_notification_not_open_need_dialog',
    neverPrompted,
  ),
  USER_PRIVACY_POLICY: json('user_privacy_policy_1', false),
  FIRST_UPGRADE_NOTIFICATION_DIALOG: json('first_upgrade_notification_dialog', false),
  APP_LOCAL_LANGUAGE: json('app_local_language', ''),
  CONNECT_AP_TIP_DIALOG_STATUS: json('connect_ap_tip_dialog_status', false),
  LAST_PRESS_TIME: json<number | null>('last_press_time', null, 0),
  QEV_LOGIN_FAIL_COUNT: json('qev_login_fail_count', 0),
  LAST_QEV_LOGIN_FAIL_TIME: json('qev_login_fail_time', 0),
  LAST_QEV_LOGIN_LOCKED_TIME: json('last_qev_login_locked_time', 0),
  PICTURES_REMOVED_TIME: json('pictures_removed_time', 0),
  USER_STORAGE_DATA_MOVED: json('user_storage_data_removed', false),

  DEVICES_PROFILE: json<unknown>(`${appId}devices_profile`, null),
  DEVICES_PROFILE_LAST_UPDATE_TIME: integer(`${appId}devices_profile_last_update_time`),

  // The rest have many values: what a value belongs to ends its key.
  DEVICE_PROFILE: json<unknown>(`${appId}device_profile`, null),
  DEVICE_PROFILE_LAST_UPDATE_TIME: integer(`${appId}device_profile_last_update_time`),
  FEATURES_PROFILE: json<unknown>(`${appId}features_profile`, null),
  FEATURES_PROFILE_LAST_UPDATE_TIME: integer(`${appId}features_profile_last_update_time`),
  UI_PROFILE: json<unknown>(`${appId}ui_profile`, null),
  UI_PROFILE_LAST_UPDATE_TIME: integer(`${appId}ui_profile_last_update_time`),
  DEVICE_CONFIG_INFO: json<unknown>('device_config_info', null),
  FIRST_OPEN_SPECIFIED_VERSION_APP: json('first_open_specified_version_app_', false),
  // Of these two the whole key is the caller's.
  DEVICE_UPLOAD_RECORD_TIME: json('', ''),
  ANNOUNCEMENT_HAS_SHOWN: json('', false),
};
