import type { StoredCard } from '../database/CardDeviceInfoHelper';
import type { UserInfo } from '../session/UserInfo';
import { integer, json, text } from './StoredSetting';

const FIFTEEN_DAYS = 15 * 24 * 60 * 60 * 1000;

/** What belongs to one account; the encrypted account begins each key. */
export const userSettings = {
  /** Its `account` is stored encrypted. */
  USER_JSON: json<UserInfo | null>('_user_json', null, {}),
  USER_CURRENT_LOCK_SN: text('user_current_lock_sn'),
  USER_IS_UPGRADE_TEMP_PWD: json('user_is_upgrade_temp_pwd', false),
  /** Serials, in upper case, of the locks that this phone hides. */
  USER_LOCAL_DELETE_LOCK_SN: json<readonly string[] | null>('user_local_delete_lock_sn', null, [
    '',
  ]),
  USER_COLLECT_KEY_USE_INFO_REPORT_LAST_TIME: integer('user_collect_key_use_info_report_last_time'),
  /** Left by older versions: the way into the messaging channel is kept in `Config` alone. */
  USER_MQTT_LOGIN_INFO: json<unknown>('user_mqtt_login_info', null),
  SHOW_USER_NEED_SET_PWD_DEVICE_LIST: json<readonly string[]>(
    'SHOW_USER_NEED_SET_PWD_DEVICE_LIST',
    [],
    [''],
  ),
  /** The first device cards, for the first drawing of a start: the database opens meanwhile. */
  FIRST_CARDS: json<readonly StoredCard[]>('first_cards', [], [{} as StoredCard]),
  USER_CERT_INFO: json<unknown>('user_cert_info', null),
  SHOW_POWER_SAVE_DEVICE_LIST: json<readonly string[]>('SHOW_POWER_SAVE_DEVICE_LIST', [], ['']),
  SESSION_PERIOD: json('session_period', FIFTEEN_DAYS),
  /** The task of a lock's camera that was last asked to show the door; empty once that is known to be over. */
  OPEN_LOOK: text('open_look'),
  /** Whatever a lock's web page gave; 0 means off. */
  PWD_FREE_ENABLE: json<unknown>('PWD_FREE_ENABLE', -1, null),

  // The rest have many values: what a value belongs to ends its key.
  USER_LOCK_PUBKEY: json<string | null>('user_lock_pubkey', null, ''),
  D1_LOCK_WARN_MSG_READ_TIME: integer('d1_lock_warn_msg_read_time'),
  /** When the phone was last beside a lock, and by how many minutes it is ahead of UTC there in each month. */
  TIME_BESIDE_LOCK: json<readonly number[]>('time_beside_lock', [], [0]),
  USER_CLOSE_SERVICE_REMINDER: json<unknown>('user_close_service_reminder', null),
};
