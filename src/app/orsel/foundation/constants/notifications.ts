/** Push messages, notifications and announcements. */
export const notifications = {
  // `type` of a push message that arrives while the app is running
  HOME_PUSH_TYPE_SHOW_WARN_POP: 1,
  HOME_PUSH_TYPE_SHOW_EXIT_LOGIN_POP: 2,
  HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS: 3,
  HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS: 4, // accessory of a sanitizer
  HOME_PUSH_TYPE_THEME_OPERATE_RESULT: 5,
  HOME_PUSH_TYPE_REMOTE_ADD_PHONE_RESULT: 6,

  // `type` of a notification that the user tapped
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK: 0,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1: 1,
  HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL: 2,
  /** Somebody lingers at the door. */
  HOME_NOTIFY_TYPE_LOCK_STAY_ALARM_GENERAL: 3,
  THEFT_PUSH_TO_APP: 4, // same meaning as HOME_NOTIFY_TYPE_PRY_NOTIFY
  HOME_NOTIFY_TYPE_SERVICE_EXPIRE: 5,
  HOME_NOTIFY_TYPE_SERVICE_CHANGE: 6,
  CLAIM_BENEFITS_NOTIFY: 7, // not used
  HOME_NOTIFY_TYPE_FREEZE_NOTIFY: 8, // a lock is blocked after wrong attempts
  HOME_NOTIFY_TYPE_PRY_NOTIFY: 9, // someone pries at a General lock
  HOME_NOTIFY_TYPE_ACCOUNT_KICKED_OFFLINE: 10,
  HOME_NOTIFY_TYPE_OPEN_DOOR_NOTIFY: 11,
  HOME_NOTIFY_TYPE_CLOSE_DOOR_NOTIFY: 12,

  /** Not used. The constants above have the same values. */
  HOME_PUSH_TYPE: {
    HOME_PUSH_TYPE_SHOW_WARN_POP: 1,
    HOME_PUSH_TYPE_SHOW_EXIT_LOGIN_POP: 2,
    HOME_PUSH_TYPE_SHOW_REFRESH_HOME: 3,
  },

  /**
   * Which announcements the app requests. `GENERAL`: those for all users. `DEVICE_KEY_STRONG_ALERT`: a
   * warning for users whose lock recognizes the phone by a key in the phone's own key store.
   */
  CARD_ANNOUNCEMENT_TYPE: {
    GENERAL: 0,
    DEVICE_KEY_STRONG_ALERT: 1,
    DEVICE_KEY_STRONG_ALERT_IOS: 2,
  },
} as const;
