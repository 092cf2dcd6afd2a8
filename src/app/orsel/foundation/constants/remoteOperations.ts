const HOUR = 60 * 60 * 1000;

/** Opening, viewing and managing a lock remotely. */
export const remoteOperations = {
  /** How a user has answered a visitor's request. DEAL: opened the door. ANSWER: accepted the video call. */
  REMOTE_UNLOCK_TASK_OPEN_STATUS: { DEFAULT: 0, DEAL: 1, ANSWER: 2, REFUSE: 3 },
  /** A user's answer to a visitor at a D1 lock. ANSWER and REFUSE have swapped numbers. */
  D1_REMOTE_UNLOCK_TASK_OPEN_STATUS: { DEFAULT: 0, DEAL: 1, REFUSE: 2, ANSWER: 3 },
  LOCK_REMOTE_UNLOCK_OP: { DEAL: 1, REFUSE: 2 }, // not used

  /** `taskType` of a visitor's request at a D1 lock: whether it comes with a photo or a video. */
  REMOTE_UNLOCK_TYPE: { NORMAL: 0, PIC: 1, VIDEO: 2 },
  /** `openType` of a visitor's request at a Tolvin or General lock. PIC and VIDEO have swapped numbers. */
  REMOTE_UNLOCK_TYPE_TOLVIN: { NORMAL: 0, VIDEO: 1, PIC: 2 },
  /**
   * Why a request comes with a photo instead of a video: no service time left, camera error, or low battery.
   */
  REMOTE_UNLOCK_CALL_STATUS: { DEFAULT: 0, TIME_LEFT_OUT: 1, CAT_EYE_ERR: 2, LOW_POWER: 3 },

  /** `code` in the messages of a remote viewing session of a General lock. */
  REMOTE_LOOK_OUTSIDE_CMD: {
    LOCK_BE_OTHER_USER_LOOKING: 1,
    LOCK_JOINED_ROOM: 2,
    LOCK_CANCELED: 3,
    /** Sent by the app. */
    APP_CANCEL: 4,
    LOCK_JOINED_ROOM_FAIL: 5,
    LOCK_BAT_LOW: 6,
    LOCK_MANAGE: 7, // the lock is in management mode
    LOOK_CHATTING: 8, // the lock is in a video call
    ESTABLISH_VIDEO_TIME_OUT: 9,
    LOCK_LOCAL_LOOKING: 10, // the camera is in use on the lock itself
    // The light of the lock's screen. Sent by the app to switch it, and by the lock when it has changed.
    REMOTE_OUTLOOK_LOCK_LIGHT_ON: 251,
    REMOTE_OUTLOOK_LOCK_LIGHT_OFF: 252,
    REMOTE_OUTLOOK_BUSY: 253,
    REMOTE_OUTLOOK_INTERRUPT: 254,
  },
  /** Whether the user could see the door, as reported to the cloud. */
  REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT: { SUCCESS: 0, FAIL: 1, CANCEL: 2 },

  /** `optType` of a change to a General lock's users that the lock has not applied yet. */
  GENERAL_LOCK_USER_REMOTE_SETTING_TYPE: {
    AddNewUser: 0,
    AddPhoneNumberToOriginalUser: 1,
    DeletePhoneNumberFromOriginalUser: 2,
    AddPasswordToOriginalUser: 3,
    ChangePasswordFromOriginalUser: 4,
    DeletePasswordFromOriginalUser: 5,
    // The app doesn't use the next three.
    AddUser: 6,
    DeleteUser: 7,
    ChangeUser: 8,
    BindBJ6ToUser: 9,
    AddUserForBJ6Auth: 10,
  },

  /** `mop`: the operation in a signed request to a General lock. */
  GENERAL_LOCK_MOP: {
    LocalAddPhoneNumber: 1,
    LocalDeletePhoneNumber: 2,
    LocalAddPassword: 3,
    LocalChangePassword: 4,
    LocalDeletePassword: 5,
    RemoteAddPhoneNumber: 81,
    RemoteDeletePhoneNumber: 82,
    RemoteAddPassword: 83,
    RemoteChangePassword: 84,
    RemoteDeletePassword: 85,
    RemoteSetting: 86,
    RemoteDisableUser: 87,
    RemoteEnableUser: 88,
    RemoteDisableKey: 89,
    RemoteEnableKey: 90,
    RemoteDeletePhoneNumberNotPwd: 91, // users remove themselves from the lock
  },

  /** A change that a signed request has ordered expires if the lock doesn't apply it within 72 hours. */
  DATA_TIME_STAMP: { TIME_STAMP_24_HOUR: 24 * HOUR, TIME_STAMP_72_HOUR: 72 * HOUR },

  /**
   * Settings that need no signed request: the lock fetches them from the cloud. `TIMEOUT`: how long the app
   * shows a change as pending.
   */
  PARAMS_CONFIG: {
    TIMEOUT: 3 * HOUR,
    /** State of a switch: off, on, switching on, switching off. */
    ENUM_STATUS: { CLOSED: 0, OPENED: 1, OPENING: 2, CLOSING: 3 },
  },
} as const;
