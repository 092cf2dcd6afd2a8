import type { StoredCard } from '../database/CardDeviceInfoHelper';
import type { UserInfo } from '../session/UserInfo';
import { integerSetting, jsonSetting, textSetting } from './StoredSetting';

const FIFTEEN_DAYS = 15 * 24 * 60 * 60 * 1000;

/**
 * Settings of one account. Their keys begin with the encrypted account. The third argument of `jsonSetting`
 * is an example of the stored type, if the default value isn't one. Null allows any type.
 */
export const userSettings = {
  /** The user info, with an encrypted `account`. */
  USER_JSON: jsonSetting<UserInfo | null>('_user_json', null, {}),
  /** Serial number of the lock that the older home screen shows. */
  USER_CURRENT_LOCK_SN: textSetting('user_current_lock_sn'),
  USER_IS_UPGRADE_TEMP_PWD: jsonSetting('user_is_upgrade_temp_pwd', false),
  /** Serial numbers, in upper case, of the locks that are hidden on this phone. */
  USER_LOCAL_DELETE_LOCK_SN: jsonSetting<readonly string[] | null>(
    'user_local_delete_lock_sn',
    null,
    [''],
  ),
  /** When the app last reported to the cloud how recently the phone's keys were used. */
  USER_COLLECT_KEY_USE_INFO_REPORT_LAST_TIME: integerSetting(
    'user_collect_key_use_info_report_last_time',
  ),
  /** Only stored by older versions. Listed so that the migration removes the phone number from its key. */
  USER_MQTT_LOGIN_INFO: jsonSetting<unknown>('user_mqtt_login_info', null),
  /** Devices for which the user turned off the prompt to set a password. */
  SHOW_USER_NEED_SET_PWD_DEVICE_LIST: jsonSetting<readonly string[]>(
    'SHOW_USER_NEED_SET_PWD_DEVICE_LIST',
    [],
    [''],
  ),
  /** The first device cards, shown at app start while the database is opening. */
  FIRST_CARDS: jsonSetting<readonly StoredCard[]>('first_cards', [], [{} as StoredCard]),
  /** Data of the phone's certificate, without the certificate itself. */
  USER_CERT_INFO: jsonSetting<unknown>('user_cert_info', null),
  /** The cloud's ID for a phone key, by certificate ID. */
  PHONE_KEY_ID: textSetting('phone_key_id'),
  /** Devices for which the user turned off the power-saving prompt. */
  SHOW_POWER_SAVE_DEVICE_LIST: jsonSetting<readonly string[]>(
    'SHOW_POWER_SAVE_DEVICE_LIST',
    [],
    [''],
  ),
  SESSION_PERIOD: jsonSetting('session_period', FIFTEEN_DAYS),
  /** ID of the last request to show the door with a lock's camera. Empty once it has ended. */
  LOOK_OUTSIDE_TASK_ID: textSetting('open_look'),
  /**
   * Whether web pages may use cached passwords instead of a prompt. Set by a web page: 0 = no. -1 until then.
   */
  PWD_FREE_ENABLE: jsonSetting<unknown>('PWD_FREE_ENABLE', -1, null),

  // These have one value per lock or reminder. The ID of the lock or reminder is appended to the key.
  USER_LOCK_PUBKEY: jsonSetting<string | null>('user_lock_pubkey', null, ''),
  D1_LOCK_WARN_MSG_READ_TIME: integerSetting('d1_lock_warn_msg_read_time'),
  /**
   * Time when the phone was last near the lock, followed by UTC offsets in minutes: one per month, or a single
   * one if the lock has reported its clock.
   */
  LOCK_TIME_ZONE: jsonSetting<readonly number[]>('time_beside_lock', [], [0]),
  /** Number of temporary passwords that web pages have created. */
  PAGE_TEMP_PWD_COUNT: integerSetting('page_temp_pwd_count'),
  USER_CLOSE_SERVICE_REMINDER: jsonSetting<unknown>('user_close_service_reminder', null),
};
