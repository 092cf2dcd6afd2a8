/**
 * Values that differ between deployments: URLs, credentials, keys, built-in passwords and result codes. These
 * are for development with the simulated clouds. Phone builds replace this file with settings.native.ts,
 * which has the same names and is not committed. Never log or show the secrets of either file.
 *
 * Don't import anything here: the simulator and the plugins for phone builds load this file in Node.js, where
 * modules that need React Native fail.
 */
const values = {
  // Base URLs, without a path or trailing slash. Use top-level domains of up to six letters: some of these
  // URLs also appear in QR codes, where the app rejects longer ones.

  /** Production back end and web pages. */
  platformUrl: 'https://www.quillmarsh.test',
  // Other back ends: a second one for production, and those for tests and development. `configs` in
  // environment.ts selects the one in use.
  secondOnlineUrl: 'https://www2.quillmarsh.test',
  testPlatformUrl: 'https://staging.quillmarsh.test',
  devPlatformUrl: 'https://dev.quillmarsh.test',
  /** Hosts a few older pages. */
  platformDomainUrl: 'http://quillmarsh.test',
  /** Public images and documents. */
  publicStorageUrl: 'https://media.quillmarsh.test',
  /** The lock brand's website. */
  brandUrl: 'http://www.tolvin.test',
  /**
   * MQTT broker of the sanitizers. The app gets the address from the cloud, but the build needs it to allow
   * unencrypted connections.
   */
  messageBrokerHost: 'mqtt.quillmarsh.test',
  /** While false, the sanitizers' answers can be intercepted, including the home's Wi-Fi password. */
  messageBrokerHasTls: false,

  /** Shown as a QR code. A wallet app that scans the code creates a door card for Tolvin locks. */
  walletCardUrl: 'https://www.quillmarsh.test/wallet/door-card',

  // The three servers of the key service (QEV), which stores the users' keys
  keyTokenServiceUrl: 'https://keys.quillmarsh.test/token',
  keyProtectionUrl: 'https://keys.quillmarsh.test/protection',
  keyServiceUrl: 'https://keys.quillmarsh.test/key',

  /** Hosts allowed in the QR codes of J2 locks. The app requests a binding SMS only from these. */
  j2BindingHosts: ['www.quillmarsh.test', 'staging.quillmarsh.test'] as readonly string[],

  // Identity of the app on the platform and with other services

  appId: '10001',
  appSecret: '9f8e7d6c5b4a39281706f5e4d3c2b1a0',
  agoraAppId: '0a1b2c3d4e5f60718293a4b5c6d7e8f9',
  iosPushAppKey: '330012345',
  iosPushAppSecret: '4d3c2b1a0f9e8d7c6b5a493827160504',
  iosStoreId: '1500012345',
  /**
   * The app's page in an Android store that doesn't allow apps to update themselves, such as Google Play. If
   * empty, the app downloads and installs updates itself.
   */
  androidStoreUrl: '',
  /** App ID on the WeChat Open Platform, for payments. */
  wechatAppId: 'wx3f8a1c5e7b9d2046',

  // Keys

  /**
   * AES-128 key that encrypts avatar files, and the phone numbers in the names of stored settings. After a
   * change, the app can't read existing avatars and settings.
   */
  avatarKey: '5e6f7a8b9c0d1e2f3a4b5c6d7e8f9a0b',
  /** HMAC key (32 bytes) that signs the MD5 hash of an uploaded voice message. */
  fileCheckKey: 'c1d2e3f405162738495a6b7c8d9eafb0c1d2e3f405162738495a6b7c8d9eafb0',

  // Passwords

  /** The app sets this admin password on a new lock that has none yet. */
  initialAdminPassword: '908172',
  /** Remote-unlock password of a new D1 lock if the user chooses none. If empty, the user must choose one. */
  defaultUnlockPassword: '',
  /** Default secret on the one-time-password test screen. */
  otpTestSecret: 'Pomelo-Kit',

  // Accounts of app store reviewers and testers. An empty value disables the account.

  reviewAccountIos: '19988776655',
  reviewAccountAndroid: '19988776644',
  /** SMS code of the iOS review account, which can't receive an SMS. */
  reviewLoginCode: '246810',
  /** Testers. On iOS, the native module creates their error log with `createErrorLogFileTestAccount`. */
  testAccounts: [
    '19900000001',
    '19900000002',
    '19900000003',
    '19900000004',
    '19900000005',
  ] as readonly string[],

  // Manufacturer

  customerServicePhone: '4000123456',
  wechatPublicAccount: 'Tolvin智能',

  /** Signed order page in the payment gateway's test environment. If empty, no page is loaded. */
  paymentTestPageUrl: '',

  /**
   * Result codes of the clouds and of a lock's hotspot. constants/errorCodes.ts adds them to its own codes, so
   * each number must be unique.
   */
  resultCodes: {
    /** Sign-in failed. `data.failCount` is the number of attempts left. */
    ERR_HTTP_SERVER_LOGIN_FAIL_ALERT: 70001,
    /** Sign-in blocked. `data.timestamp` is the end of the block in ms. */
    ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: 70002,
    ERROR_SYSTEM_ERROR: 70003,
    ERROR_SYSTEM_ERROR2: 70004,
    /** Session expired or account signed in elsewhere. */
    ERROR_HTTP_AUTH_EXPIRE: 70005,
    /** Too many verification codes requested. */
    ERROR_HTTP_SEND_CODE_ERROR_OFTEN: 70006,
    ERROR_HTTP_CAPTCHA_VERIFY_FAIL: 70007,
    /** The server failed to send the SMS. */
    ERROR_HTTP_SEND_CODE_ERROR_SERVER: 70008,
    /** Timestamp rejected: the phone's clock is wrong. */
    ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP: 70009,
    ERROR_HTTP_LOGIN_CODE_ERROR: 70010,
    ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR: 70011,
    ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED: 70012,
    /** Remote unlock refused for a wrong password. */
    ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: 70013,
    /** D1 lock: the user's answer to a remote-unlock request was not processed in time. */
    ERROR_HTTP_REMOTE_UNLOCK_PROCESS_TIMEOUT: 70014,
    ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1: 70015,
    ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES: 70016,
    ERROR_HTTP_FEEDBACK_MAX_COUNT: 70017,
    /** The server's message is shown to the user as it is. */
    ERROR_HTTP_SEND_NOTIFY: 70018,
    ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER: 70019,
    ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE: 70020,
    /** Phone number already bound to the lock. */
    ERROR_TYPE_SMS_BIND_PHONE_ALREADY: 70021,
    /** Despite its name: the lock is still processing a task. */
    ERROR_HTTP_NOTI_NOT_EXIST: 70022,
    /** The Wi-Fi rejected the password that the user entered. Reported by a D1 lock on its hotspot. */
    ERROR_NET_CONFIG_PWD_ERROR: 70023,
    /** Too many unhandled lock notifications. */
    ERR_UNTREATED_LOCK_NOTI_COUNT: 70024,
    /** Refused because of a version. For this code and the next, the user sees the server's message. */
    ERR_VERSION_MORE_THAN_604: 70025,
    ERR_VERSION_RESERVED: 70026,
    /** Already exists: device bound, task pending, user added. */
    ERR_HTTP_SERVER_DATA_EXIST: 70027,
    ERR_HTTP_SERVER_DEVICE_OFFLINE: 70028,
    /** No time left in the video service. */
    ERR_HTTP_SERVER_DEVICE_TIMELEFT_INADEQUATE: 70029,
    /** Video connection with the lock timed out. */
    ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT: 70030,
    ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME: 70031,
    ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST: 70032,
    ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT: 70033,
    /** The theme operation has already reached the lock. */
    ERR_HTTP_SERVER_DEVICE_THEME_HAD_SYNCED: 70034,
    /** The theme operation has not reached the lock yet. */
    ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED: 70035,
    ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED: 70036,
    /** The purchase would exceed the longest allowed service period. */
    ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION: 70037,
    ERR_DEVICE_NOT_ACTIVATED: 70038,
    /** The device's authorization is missing or expired. */
    ERR_NOT_EXIST_LICENSE_EXPIRE: 70039,
  },
};

export type Settings = Readonly<typeof values>;

export const settings: Settings = values;
