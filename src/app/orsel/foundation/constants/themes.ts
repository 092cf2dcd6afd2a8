/** Images on a lock's screen, and voice messages for lock users. */
export const themes = {
  /**
   * `optType` of a theme operation, in a lock's records and in push messages. SET chooses a theme for a user.
   * SEND only loads the theme onto the lock.
   */
  THEME_OPERATE_RECORD_TYPE: {
    DISABLE_USER_THEME: 0,
    ENABLE_USER_THEME: 1,
    SET_USER_THEME: 2,
    SEND_USER_THEME: 3,
    REMOVE_THEME_FROM_LOCK: 4,
    CREATE_THEME: 5,
    DELETE_THEME: 6,
  },
  VOICE_OPERATE_RECORD_TYPE: { SET_VOICE_MSG: 0, DEL_VOICE_MS: 1 },
  /** `optType` of a request that cancels or changes a pending theme operation. */
  THEME_REVOCATION_OPERATE_TYPE: {
    REVOCATION_DISABLE_THEME: 100,
    REVOCATION_ENABLE_THEME: 101,
    CHANGE_USER_THEME: 102,
    REVOCATION_SEND_THEME: 103,
    REVOCATION_REMOVE_THEME_FROM_LOCK: 104,
    REVOCATION_USER_SET_THEME: 105,
    REVOCATION_DELETE_THEME: 106,
  },
  /** `themeDownload`: the state of a theme. */
  THEME_DOWNLOAD_STATE: {
    NOT_SET: 0, // not on the lock
    SETTING: 1, // being loaded onto the lock
    IS_SETTED: 2, // on the lock
    REMOVE_FROM_LOCK: 3, // being removed from the lock
    DELETE_SETTED_THEME: 4, // being deleted, still on the lock
    DELETE_UNSETTED_THEME: 5, // being deleted, not on the lock
  },
  /**
   * DEFAULT and INNER themes are built into the lock. COMMON themes are public. PERSONAL themes were uploaded
   * by a user.
   */
  THEME_TYPE: {
    DEFAULT_THEME: 0,
    INNER_THEME: 1,
    COMMON_THEME: 2,
    PERSONAL_THEME_FROM_QUILLMARSH: 3,
    PERSONAL_THEME_FROM_PARTNER: 4,
    THEME_FILE_TYPE: { jpg: 'jpg', gif: 'gif' },
    USER_THEME_STATUS: { close: 0, still: 1, dynamic: 2 },
  },
  /** `INIT` means that there is no message. */
  VoiceMessageStatus: {
    INIT: 0,
    SETTING: 1,
    SET_SUCCESS: 2,
    SET_FAIL: 3,
    SET_TIMEOUT: 4,
    DELETE_ING: 5,
    DELETE_FAIL: 6,
    DELETE_TIMEOUT: 7,
  },
} as const;
