import { settings } from '../settings';

/** Models, keys, limits and power of locks. */
export const locks = {
  /** Parameters for generating temporary passwords: the start of the time scale, and its step in minutes. */
  LOCK_BASE_TIME: '2000-1-1 0:00',
  LOCK_OTP_TIME_STEP: 15,

  LOCK_INPUT_PWD_LENGTH: { DEFAULT: 6, General_Min: 6, General_Max: 6 },
  F8_LOCK_INIT_PWD: settings.initialAdminPassword,

  // `showType` of a lock's card: whether this phone can use the lock, or why not
  LOCK_INFO_SHOW_TYPE_NORMAL: 0,
  /** The lock has never been online. */
  LOCK_INFO_SHOW_TYPE_NOT_CONNECT: 1,
  LOCK_INFO_SHOW_TYPE_PHONE_FORBIDDEN: 2, // this phone was suspended
  LOCK_INFO_SHOW_TYPE_USER_FORBIDDEN: 3, // the user was suspended
  LOCK_INFO_SHOW_TYPE_PHONE_NOT_AUTH: 4, // the lock doesn't have this phone as a key

  BLE_QUICK_UNLOCK_SUPPORT: 1,
  BLE_QUICK_UNLOCK_NOT_SUPPORT: 0,
  // `remoteAuth` of a lock: whether remote unlocking is enabled
  LOCK_REMOTE_AUTH_OPEN: 1,
  LOCK_REMOTE_AUTH_CLOSE: 0,
  /** Battery level that means "unknown". */
  POWER_UNKONOWN: 255,

  // Types of keys on a lock. CARD: a key fob. IC: a smart card. V: an encrypted smart card.
  LOCK_KEY_TYPE_IOS_PHONE: 1,
  LOCK_KEY_TYPE_ANDROID_PHONE: 2,
  LOCK_KEY_TYPE_CARD: 3,
  LOCK_KEY_TYPE_FINGER: 4,
  LOCK_KEY_TYPE_PWD: 5,
  LOCK_KEY_TYPE_HUAWEI: 6,
  LOCK_KEY_TYPE_IC: 7,
  LOCK_KEY_TYPE_V: 8,

  /** Highest minor version of the older F8 firmware: 1.25. */
  F8_VERSION: 25,

  /** Maximum number of users of a General lock, and of any lock in management mode. */
  LOCK_MAX_USERS: 33,
  /** Maximum number of phone numbers for one user of a General lock. */
  LOCK_MAX_MANAGE_PHONE: 32,
  /** Maximum number of users of a D1 lock or a sanitizer. */
  DEFAULT_MAX_USERS: 99,

  // Serial number prefixes. P1 and F8H2 share one.
  LOCK_TYPE_B3_WITH_SN: '02',
  LOCK_TYPE_D9_WITH_SN: '12',
  LOCK_TYPE_F8_WITH_SN: '22',
  LOCK_TYPE_F8C_WITH_SN: '32',
  LOCK_TYPE_J2R_WITH_SN: '520F',
  LOCK_TYPE_P9R_WITH_SN: '62',
  LOCK_TYPE_P9_WITH_SN: '72',
  LOCK_TYPE_U3R_WITH_SN: '82',
  LOCK_TYPE_U3_WITH_SN: '92',
  LOCK_TYPE_P1R_WITH_SN: 'A2',
  LOCK_TYPE_P1_WITH_SN: 'B2',
  LOCK_TYPE_Z6R_WITH_SN: '73',
  LOCK_TYPE_U6_WITH_SN: 'C3',
  LOCK_TYPE_J2M_WITH_SN: 'C2',
  LOCK_TYPE_F8H2_WITH_SN: 'B2',

  // Not used
  LOCK_TYPE_B3: 1,
  LOCK_TYPE_D9: 2,
  LOCK_TYPE_F8: 3,
  LOCK_TYPE_J2R: 4,
  LOCK_TYPE_P9R: 5,

  LOCK_SN_START_WITH: { U6: 'C3' },

  /** Where the phone's key for a lock is stored: the phone's key store or the key service. */
  USE_LOCAL_KEY_TYPE: { KEYSTORE: 0, QEV: 1, DEFAULT: 1 },

  /** `powerMode` of a General lock. */
  LOCK_POWER_MODE: {
    UNKNOWN: -1,
    OUTLET_POWERED_NO_BACKUP_BATT: 0,
    OUTLET_POWERED_AND_BACKUP_BATT: 1,
    MAIN_BATT_NO_BACKUP_BATT: 2,
    MAIN_BATT_AND_BACKUP_BATT: 3,
    NO_MAIN_BATT_HAS_BACKUP_BATT: 4,
  },

  DEVICE_ROLE: { MASTER: 0, MANAGER: 1, NORMAL: 2 },
  /** Model of a lock that is set up through its hotspot. */
  DEVICE_TYPE: { iTolvin_L7: 1, iTolvin_L8: 2 },

  LOCK_ARCHITECTURE_TYPE: { D1: 'D1', Tolvin: 'Tolvin', General: 'General' },
} as const;
