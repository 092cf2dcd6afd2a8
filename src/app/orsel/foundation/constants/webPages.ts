/**
 * Messages between the app and the platform's web pages. In the names, H5 is the web page and MINI_APP is
 * this app.
 */
export const webPages = {
  /**
   * `cmd` of a message. Commands marked "any page" are handled for every page, the others only by the store
   * of the page that sends them.
   */
  H5_MESSAGE_CMD: {
    // Recording, leaving, vibration, cancelled remote operations, themes
    H5_TO_MINI_APP_START_RECORD: 0x01,
    H5_TO_MINI_APP_STOP_RECORD: 0x02,
    H5_TO_MINI_APP_EXIT_APP: 0x03, // any page
    H5_TO_MINI_APP_VIBRATE: 0x04, // any page
    H5_TO_MINI_APP_REMOTE_UNLOCK_CANCEL_PARAMS: 0x05,
    H5_TO_MINI_APP_REMOTE_OPT_CANCEL_PARAMS: 0x06,
    H5_TO_MINI_APP_THEME_CREATE_SUCCESS: 0x07,
    H5_TO_MINI_APP_THEME_CREATE_FAILED: 0x08,
    H5_TO_MINI_APP_UPDATE_DEV_NAME: 0x09, // any page

    // Sharing, opening pages, the user's voice messages
    H5_TO_MINI_APP_OPEN_SHARE_PAGE: 0x10, // any page
    H5_TO_MINI_APP_OPEN_WEBVIEW: 0x11, // any page
    H5_TO_MINI_APP_OPEN_SMS: 0x12, // any page
    H5_TO_MINI_APP_INIT_RECORD: 0x13,
    H5_TO_MINI_APP_START_RECORD_USER_VOICE_MSG: 0x14,
    H5_TO_MINI_APP_STOP_RECORD_USER_VOICE_MSG: 0x15,
    H5_TO_MINI_APP_PLAY_RECORD_USER_VOICE_MSG: 0x16,
    H5_TO_MINI_APP_UPLOAD_RECORD_USER_VOICE_MSG: 0x17,
    H5_TO_MINI_APP_PLAY_UPLOADED_VOICE_MSG: 0x18,
    H5_TO_MINI_APP_STOP_PLAY_RECORD_USER_VOICE_MSG: 0x19,

    // Temporary passwords, sharing to WeChat
    H5_TO_MINI_APP_CREATE_TEMP_PWD: 0x20,
    H5_TO_MINI_APP_OPEN_COMPLETE_TEMP_PWD: 0x21,
    H5_TO_MINI_APP_REVOKE_TEMP_PWD_SIGN: 0x22,
    H5_TO_MINI_APP_WECHAT_SHARE: 0x23, // any page

    // Permissions, sharing, payment, adding devices, screenshots
    H5_TO_MINI_APP_CHECK_PERMISSION: 0x30, // any page
    H5_TO_MINI_APP_REQUEST_PERMISSION: 0x31, // any page
    H5_TO_MINI_APP_OPEN_SYSTEM_SHARE: 0x32, // any page
    H5_TO_APP_REQUEST_PAYMENT: 0x33,
    H5_TO_MINI_APP_OPEN_SCAN_QRCODE: 0x34,
    H5_TO_MINI_APP_ADD_DEVICE: 0x35,
    H5_TO_MINI_APP_BIND_LOCK_SUCCESS: 0x36,
    H5_TO_MINI_APP_ENABLE_SCREEN_SHOT: 0x37, // any page; despite its name, blocks screenshots
    H5_TO_MINI_APP_DISABLE_SCREEN_SHOT: 0x38, // any page; allows screenshots again
    H5_TO_MINI_APP_CHANGE_DEVICE_NAME: 0x39,

    // Signing, user information, requests, legal pages
    H5_TO_MINI_APP_SIGN: 0x40, // any page
    H5_TO_MINI_APP_TO_EDIT_USER_INFO: 0x41,
    H5_TO_MINI_APP_REFRESH_USER_INFO: 0x42, // despite its name, sent by the app
    H5_TO_MINI_APP_TO_CUSTOM_THEME: 0x44,
    H5_TO_MINI_APP_TO_VOICE_MESSAGE: 0x45,
    H5_TO_MINI_APP_HTTPS_REQUEST: 0x46, // any page
    H5_TO_MINI_APP_OPEN_USER_PRIVACY: 0x47,
    H5_TO_MINI_APP_OPEN_USER_MANUAL: 0x48,
    H5_TO_MINI_APP_REVOKE_PRIVACY: 0x49,

    // Account, session, keys, profiles
    H5_TO_MINI_APP_REVOKE_ACCOUNT: 0x50,
    H5_TO_MINI_APP_GET_SESSION_PERIOD: 0x51,
    H5_TO_MINI_APP_SET_SESSION_PERIOD: 0x52,
    H5_TO_MINI_APP_TO_GET_BJ6_AUTH_KEY_INFO: 0x53,
    H5_TO_MINI_APP_GET_COMMON_DEVICE_PROFILE: 0x54,
    H5_TO_MINI_APP_VERIFY_SERVER_SIGN: 0x55, // any page

    // Cached management passwords. PWD_FREE: whether pages may use them instead of a prompt
    H5_TO_MINI_APP_GET_PWD_FREE_ENABLE: 0x56, // any page
    H5_TO_MINI_APP_SET_PWD_FREE_ENABLE: 0x57, // any page
    H5_TO_MINI_APP_GET_PWD: 0x58, // any page
    H5_TO_MINI_APP_SET_PWD: 0x59, // any page

    // Whether the cached management passwords are still valid
    H5_TO_MINI_APP_GET_CACHE_PWD_ENABLE: 0x60, // any page

    // The AI butler's recordings, and the phone's position
    H5_TO_MINI_APP_INIT_AI_BUTLER_RECORD: 0x1001,
    H5_TO_MINI_APP_START_AI_BUTLER_RECORD: 0x1002,
    H5_TO_MINI_APP_STOP_AI_BUTLER_RECORD: 0x1003,
    H5_TO_MINI_APP_PLAY_AI_BUTLER_RECORD: 0x1004,
    H5_TO_MINI_APP_UPLOAD_AI_BUTLER_RECORD: 0x1005,
    H5_TO_MINI_APP_PLAY_UPLOADED_AI_BUTLER_RECORD: 0x1006,
    H5_TO_MINI_APP_STOP_PLAY_RECORD_AI_BUTLER_RECORD: 0x1007,
    H5_TO_MINI_APP_GET_LOCATION: 0x1008, // any page

    VIBRATE_TYPE: { LONG: 'long', HEAVY: 'heavy', MEDIUM: 'medium', LIGHT: 'light' },
    permission_scope: {
      bluetooth: 'scope.bluetooth',
      writePhotosAlbum: 'scope.writePhotosAlbum',
      userLocationBackground: 'scope.userLocationBackground',
      record: 'scope.record',
      camera: 'scope.camera',
      userLocation: 'scope.userLocation',
      userPreciseLocation: 'scope.userPreciseLocation',
      userInfo: 'scope.userInfo',
    },
  },

  /** Which page the web view screen shows. */
  WEB_VIEW_TYPE: {
    VIDEO_TALK_PROMPT: 1, // not opened by the app
    VIDEO_MONITOR: 2, // live video without a visitor
    THEME_CROP: 3,
    VIDEO_TALK_CHECK: 4, // a visitor's video call
    LOCK_SETTING: 5,
    LOCK_VOLUME_SETTING: 6,
    OPEN_KEEP_ALIVE: 7,
    USER_VOICE_MSG: 8,
    TEMP_PASSWORD: 9,
    USER_VOICE_MSG_Trial: 10,
    PAY_PKG_AVAILABLE_SERVICE: 11,
    REDIRECT_TO_PAY: 12,
    PAY_PKG_MY_BY_ORDERS: 13,
    PAY_PKG_SELECT_BUY_SKU: 14,
    SELECT_ADD_DEVICE: 15,
    ADD_DEVICE_RESULT: 16,
    ACTIVATE_DEVICE: 17,
    DEACTIVATE_DEVICE: 18,
    USER_LIST: 19,
    ADD_USER: 20,
    ADD_PHONE_TO_USER: 21,
    ADD_PASSWORD_TO_USER: 22,
    SAFE_CENTER: 23,
    NOTI_SET: 24,
    BJ6_AUTH_BIND_TO_USER: 25,
    BLE_PAIRING: 26,
    PAY_PKG_BUY: 27,
    AI_BUTLER: 28,
  },
} as const;
