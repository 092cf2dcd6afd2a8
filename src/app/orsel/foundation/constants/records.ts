/** Types of entries in the records of the three lock families. Most of them say how a door was unlocked. */
export const records = {
  /** `keyType` in the records of Tolvin and General locks. */
  UNLOCK_KEY_TYPE: {
    BLE_KEY: 0,
    IOS_BLE_KEY: 1,
    ANDROID_BLE_KEY: 2,
    BAYONET_KEY: 3, // a key fob
    FINGER_KEY: 4,
    /** A temporary password if the lock user has the ID 255. */
    PWD_KEY: 5,
    HUAWEI_KEY: 6,
    /** A wearable device on locks whose profile supports wearables. */
    IC_KEY: 7,
    V_CARD_KEY: 8,
    REMOTE_UNLOCK: 9,
    FACE_KEY: 10,
    PALM_KEY: 11,
    Electronic_door_unlock_EVENT: 12,
    mechanical_key_unlock_EVENT: 13,
    OPENED_DOOR: 14,
    INDOOR_MECHANICAL_KEY_UNLOCK_EVENT: 15,
    OUTDOOR_MECHANICAL_KEY_UNLOCK_EVENT: 16,
    UNKNOWN_KEY: 100,
  },

  /** How the key was used, in the records of Tolvin and General locks. THREAT: under duress. */
  UNLOCK_KEY_OPT_TYPE: {
    NORMAL: 0,
    REMOTE_UNLOCK_EVENT: 1,
    VIDEO_DOCKING_REMOTE_UNLOCK_EVENT: 2,
    IMAGE_REMOTE_UNLOCK_EVENT: 3,
    SMAET_PAD_UNLOCK_EVENT: 4,
    REMOTE_CONTROLLER_UNLOCK_EVENT: 5,
    FINGER_THREAT_UNLOCK_EVENT: 14,
    PASSWORD_THREAT_UNLOCK_EVENT: 15,
    PALM_THREAT_UNLOCK_EVENT: 16,
  },

  /** `unlockEventID` in the log that a lock sends in management mode. */
  P1_UNLOCK_KEY_TYPE: {
    FINGER_UNLOCK_EVENT: 1,
    /** A temporary password if the lock user has the ID 255. */
    PASSWORD_UNLOCK_EVENT: 2,
    IC_CARD_UNLOCK_EVENT: 3,
    CPU_CARD_UNLOCK_EVENT: 4,
    WALLET_UNLOCK_EVENT: 5,
    MKEY_UNLOCK_EVENT: 6,
    REMOTE_UNLOCK_EVENT: 7,
    PHONE_UNLOCK_EVENT: 8,
    TEMP_CODE_UNLOCK_EVENT: 9,
    EVENT_USER_ADD: 20,
    EVENT_USER_DELETE: 21,
    EVENT_USER_ENABLE: 22,
    EVENT_USER_DISABLE: 23,
    EVENT_FPM_ADD: 30, // FPM: fingerprint
    EVENT_FPM_DELETE: 31,
    EVENT_PASSWORD_ADD: 40,
    EVENT_PASSWORD_DELETE: 41,
    EVENT_PASSWORD_MODIFY: 42,
    EVENT_CARD_ADD: 50,
    EVENT_CARD_DELETE: 51,
    EVENT_CARD_ENABLE: 52,
    EVENT_CARD_DISABLE: 53,
    EVENT_PHONE_ADD: 60,
    EVENT_PHONE_DELETE: 61,
    EVENT_PHONE_ENABLE: 62,
    EVENT_PHONE_DISABLE: 63,
  },

  /** Unlock type in the records of D1 locks. */
  D1_UNLOCK_KEY_TYPE: {
    DEFAULT_UNLOCK_EVENT: 0,
    FINGER_UNLOCK_EVENT: 1,
    PASSWORD_UNLOCK_EVENT: 2,
    IC_CARD_UNLOCK_EVENT: 3,
    MECHANICAL_KEY_UNLOCK_EVENT: 4,
    PHONE_UNLOCK_EVENT: 5,
    FACE_UNLOCK_EVENT: 6,
    PALM_UNLOCK_EVENT: 7,
    IRIS_UNLOCK_EVENT: 8,
    TEMP_PASSWORD_UNLOCK_EVENT: 9,
  },
} as const;
