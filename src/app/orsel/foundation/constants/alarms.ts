/**
 * Types of lock alarms. FREEZE: after too many failed attempts, the lock refuses further ones for a while.
 * THREAT and COERCE: unlocked under duress.
 */
export const alarms = {
  /** `alarmType` of a D1 lock's alarm with the importance 1. */
  D1_LEVEL1_WARNING_TYPE: {
    UNUSUAL_SHAKE_WARNING_EVENT: 0,
    FORCE_OPEN_DOOR_WARNING_EVENT: 1,
    FINGER_FREEZE_WARNING_EVENT: 2,
    PASSWORD_FREEZE_WARNING_EVENT: 3,
    CARD_FREEZE_WARNING_EVENT: 4,
    KEY_FREEZE_WARNING_EVENT: 5,
    REMOTE_FREEZE_WARNING_EVENT: 6,
    // The app has no texts for the next two, and shows them like `ANY_FREEZE_WARNING_EVENT`.
    REVERSE_WARNING_EVENT: 7,
    COERCE_UNLOCK_WARNING_EVENT: 8,
    ANY_FREEZE_WARNING_EVENT: 10,
  },
  /** The only `alarmType` with the importance 3. */
  D1_LEVEL3_WARNING_TYPE: { LOW_POWER_WARNING_EVENT: 8 },

  /** `alarmType` of a General lock's alarm. The nested objects hold the `subtype`. */
  GENERAL_LOCK_WARNING_TYPE: {
    // ERR means the same as FREEZE above, except in `SPY_ERR_ALARM`.
    FINGER_ERR_ALARM: 1,
    PASSWORD_ERR_ALARM: 2,
    NFC_ERR_ALARM: 3,
    FACE_ERR_ALARM: 4,
    SPY_ERR_ALARM: 5, // someone pries at the lock
    MKEY_ERR_ALARM: 6, // mechanical key
    LOW_BATERRY_ALARM: 7,
    // AUXILIARY: the backup battery. OUTLET_POWERED_OFF: the lock's mains power has failed.
    LOW_BATERRY_ALARM_SUBTYPE: {
      MAIN_BATT_LOW: 0,
      AUXILIARY_BATT_LOW: 1,
      MAIN_BATT_LOW_AND_AUXILIARY_NORMAL: 2,
      MAIN_BATT_LOW_AND_AUXILIARY_LOW: 3,
      OUTLET_POWERED_OFF_SWITCH_AUXILIARY_BATT: 4,
      OUTLET_POWERED_OFF_ANT_AUXILIARY_BATT_LOW: 5,
    },
    PASSWORD_THREAT_ALARM: 8,
    FINGER_THREAT_ALARM: 9,
    LOCK_UNUSUAL: 10, // the door isn't closed
    STAY_TAKE_ALARM: 11, // someone lingers at the door
    PALM_THREAT_ALARM: 12,
    ARM_STATUS_ILLEGAL_UNLOCK: 13,
    ARM_STATUS_ALARM_SUBTYPE: { electronic: 0, mechanicalKey: 1 },
    LOCK_BODY_ALARM: 14,
    LOCK_BODY_ALARM_SUBTYPE: { CLOSE_FAILED: 0, OPEN_FAILED: 1 },
    BATTERY_CHANGE: 15, // the batteries in use have changed
    BATTERY_CHANGE_SUBTYPE: {
      BACKUP_BATTERY_POWER_SUPP: 0,
      MAIN_BATTERY_POWER_SUPP: 1,
      MAIN_AND_BACKUP_BATT: 2,
    },
    ONE_KEY_CARE_ALARM: 16, // care mode is on, and someone has left the home
    LOCK_UPDATE_READY: 256,
    BATTERY_WARN: { MAIN_BATT_WARN: 0, BACKUP_BATT_WARN: 1 }, // not used
  },
  /** The lock was offline during the alarm and reported it later. */
  GENERAL_LOCK_WARNING_DETECT_STATUS: { RETROACTIVE_UPLOAD: 5 },
} as const;
