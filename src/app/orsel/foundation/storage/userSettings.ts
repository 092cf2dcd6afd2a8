import type { StoredCard } from '../database/CardDeviceInfoHelper';
import type { UserInfo } from '../session/UserInfo';
import { integerSetting, jsonSetting, textSetting } from './StoredSetting';

const FIFTEEN_DAYS = 15 * 24 * 60 * 60 * 1000;

/** What belongs to one account; the encrypted account begins each key. */
export const userSettings = {
  /** Its `account` is stored encrypted. */
  USER_JSON: jsonSetting<UserInfo | null>('_user_json', null, {}),
  USER_CURRENT_LOCK_SN: textSetting('user_current_lock_sn'),
  USER_IS_UPGRADE_TEMP_PWD: jsonSetting('user_is_upgrade_temp_pwd', false),
  /** Serials, in upper case, of the locks that this phone hides. */
  USER_LOCAL_DELETE_LOCK_SN: jsonSetting<readonly string[] | null>(
    'user_local_delete_lock_sn',
    null,
    [''],
  ),
  USER_COLLECT_KEY_USE_INFO_REPORT_LAST_TIME: integerSetting(
    'user_collect_key_use_info_report_last_time',
  ),
  /** Left by older versions: the way into the messaging channel is kept in `Config` alone. */
  USER_MQTT_LOGIN_INFO: jsonSetting<unknown>('user_mqtt_login_info', null),
  SHOW_USER_NEED_SET_PWD_DEVICE_LIST: jsonSetting<readonly string[]>(
    'SHOW_USER_NEED_SET_PWD_DEVICE_LIST',
    [],
    [''],
  ),
  /** The first device cards, for the first drawing of a start: the database opens meanwhile. */
  FIRST_CARDS: jsonSetting<readonly StoredCard[]>('first_cards', [], [{} as StoredCard]),
  USER_CERT_INFO: jsonSetting<unknown>('user_cert_info', null),
  SHOW_POWER_SAVE_DEVICE_LIST: jsonSetting<readonly string[]>(
    'SHOW_POWER_SAVE_DEVICE_LIST',
    [],
    [''],
  ),
  SESSION_PERIOD: jsonSetting('session_period', FIFTEEN_DAYS),
  /** The task of a lock's camera that was last asked to show the door; empty once that is known to be over. */
  LOOK_OUTSIDE_TASK_ID: textSetting('open_look'),
  /** Whatever a lock's web page gave; 0 means off. */
  PWD_FREE_ENABLE: jsonSetting<unknown>('PWD_FREE_ENABLE', -1, null),

  // The rest have many values: what a value belongs to ends its key.
  USER_LOCK_PUBKEY: jsonSetting<string | null>('user_lock_pubkey', null, ''),
  D1_LOCK_WARN_MSG_READ_TIME: integerSetting('d1_lock_warn_msg_read_time'),
  /** When the phone was last beside a lock, and by how many minutes it is ahead of UTC there in each month. */
  LOCK_TIME_ZONE: jsonSetting<readonly number[]>('time_beside_lock', [], [0]),
  USER_CLOSE_SERVICE_REMINDER: jsonSetting<unknown>('user_close_service_reminder', null),
};
