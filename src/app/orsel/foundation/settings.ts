/**
 * Everything that differs from one deployment to the next: hosts, credentials, keys, built-in
 * passwords, result codes. The values here are those of development, where the simulated world
 * answers for every host. A phone build takes settings.native.ts in place of this file: the same
 * names with the platform's own values, never committed. No secret of either file is ever logged or
 * shown.
 *
 * Plain data without imports, because the simulated cloud checks the very same keys.
 */
const values = {
  // Hosts: scheme and host, without a path and without a final "/".
  // Scanned codes name these hosts too, and a web address passes the app's test only when its last
  // label has at most six letters.

  /** The platform: production back end and web pages. */
  platformUrl: 'https://www.quillmarsh.test',
  secondOnlineUrl: 'https://www2.quillmarsh.test',
  testPlatformUrl: 'https://staging.quillmarsh.test',
  devPlatformUrl: 'https://dev.quillmarsh.test',
  /** The platform's bare domain, which holds a few older pages. */
  platformDomainUrl: 'http://quillmarsh.test',
  /** Pictures and documents that anybody may read. */
  publicStorageUrl: 'https://media.quillmarsh.test',
  /** The lock brand's web site. */
  brandUrl: 'http://www.tolvin.test',
  /**
   * Where sanitizers are reached from afar. The back end names the host to the app; this is for the
   * phone's own rules, for as long as the way there has no TLS.
   */
  messageBrokerHost: 'mqtt.quillmarsh.test',
  /** Without TLS anybody on the way reads what sanitizers answer, the home's Wi-Fi password among it. */
  messageBrokerHasTls: false,

  /** A phone maker's wallet that scans this address makes a door card for the brand's locks. */
  walletCardUrl: 'https://www.quillmarsh.test/wallet/door-card',

  keyTokenServiceUrl: 'https://keys.quillmarsh.test/token',
  keyProtectionUrl: 'https://keys.quillmarsh.test/protection',
  keyServiceUrl: 'https://keys.quillmarsh.test/key',

  /** Hosts that the codes on J2 locks may name; the app asks no other for a binding SMS. */
  j2BindingHosts: ['www.quillmarsh.test', 'staging.quillmarsh.test'] as readonly string[],

  // The app's identity on the platform and with other services

  appId: '10001',
  appSecret: '9f8e7d6c5b4a39281706f5e4d3c2b1a0',
  agoraAppId: '0a1b2c3d4e5f60718293a4b5c6d7e8f9',
  iosPushAppKey: '330012345',
  iosPushAppSecret: '4d3c2b1a0f9e8d7c6b5a493827160504',
  iosStoreId: '1500012345',
  /**
   * The app's page in an Android store that lets no app update itself, as Google Play. Empty: the app
   * downloads and installs its new versions.
   */
  androidStoreUrl: '',
  /** The app's own at the WeChat open platform, for payments. */
  wechatAppId: 'wx3f8a1c5e7b9d2046',

  // Keys

  /**
   * AES-128 key of avatar files and of account names in storage keys. Changing it makes everything
   * stored under the old one unreadable.
   */
  avatarKey: '5e6f7a8b9c0d1e2f3a4b5c6d7e8f9a0b',
  /** HMAC key (32 bytes) over the digest of an uploaded voice message. */
  fileCheckKey: 'c1d2e3f405162738495a6b7c8d9eafb0c1d2e3f405162738495a6b7c8d9eafb0',

  // Passwords

  /** Admin password that a lock gets when it is bound and has none yet. */
  initialAdminPassword: '908172',
  /** Remote-unlock password of a new D1 lock when the user chose none; empty: one must be chosen. */
  defaultUnlockPassword: '',
  /** What the one-time-password test screen starts with. */
  otpTestSecret: 'Pomelo-Kit',

  // Accounts of store reviewers and testers; an empty one switches its road off

  reviewAccountIos: '19988776655',
  reviewAccountAndroid: '19988776644',
  /** SMS code of the iOS review account, which has no phone. */
  reviewLoginCode: '246810',
  /** Their error logs are packed by the native part's variant for test accounts. */
  testAccounts: [
    '19900000001',
    '19900000002',
    '19900000003',
    '19900000004',
    '19900000005',
  ] as readonly string[],

  // Maker

  customerServicePhone: '4000123456',
  wechatPublicAccount: 'Tolvin智能',

  /** Signed order page of the payment gateway's test environment; empty: nothing is loaded. */
  paymentTestPageUrl: '',

  /**
   * The numbers by which the clouds and a lock's access point refuse. None may be one that
   * constants/errorCodes.ts has for something else: the app would take one failure for the other.
   */
  resultCodes: {
    /** Failed sign-in warning; data {failCount}: attempts left. */
    ERR_HTTP_SERVER_LOGIN_FAIL_ALERT: 70001,
    /** Sign-in locked; data {timestamp}: end of the lock in ms. */
    ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: 70002,
    /** Server system error. */
    ERROR_SYSTEM_ERROR: 70003,
    /** Server system error. */
    ERROR_SYSTEM_ERROR2: 70004,
    /** Session expired or account signed in elsewhere. */
    ERROR_HTTP_AUTH_EXPIRE: 70005,
    /** Verification codes asked for too often. */
    ERROR_HTTP_SEND_CODE_ERROR_OFTEN: 70006,
    /** Captcha rejected. */
    ERROR_HTTP_CAPTCHA_VERIFY_FAIL: 70007,
    /** The server failed to send the SMS. */
    ERROR_HTTP_SEND_CODE_ERROR_SERVER: 70008,
    /** Time stamp rejected: the phone's clock is wrong. */
    ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP: 70009,
    /** Wrong sign-in code. */
    ERROR_HTTP_LOGIN_CODE_ERROR: 70010,
    /** Wrong code when changing the phone number. */
    ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR: 70011,
    /** The new phone number is already registered. */
    ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED: 70012,
    /** Remote unlock refused for a wrong password. */
    ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: 70013,
    /** D1 lock: processing the remote-unlock answer timed out. */
    ERROR_HTTP_REMOTE_UNLOCK_PROCESS_TIMEOUT: 70014,
    /** D1 lock: remote-unlock request already answered. */
    ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1: 70015,
    /** Account deletion refused while devices are bound. */
    ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES: 70016,
    /** Daily feedback limit reached. */
    ERROR_HTTP_FEEDBACK_MAX_COUNT: 70017,
    /** A notice from the server, shown as it comes. */
    ERROR_HTTP_SEND_NOTIFY: 70018,
    /** The phone number to bind is not registered. */
    ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER: 70019,
    /** Binding code expired. */
    ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE: 70020,
    /** Phone number already bound to the lock. */
    ERROR_TYPE_SMS_BIND_PHONE_ALREADY: 70021,
    /** The lock is still processing a task. */
    ERROR_HTTP_NOTI_NOT_EXIST: 70022,
    /** Wrong Wi-Fi password, reported by a lock's access point. */
    ERROR_NET_CONFIG_PWD_ERROR: 70023,
    /** Too many untreated lock notifications. */
    ERR_UNTREATED_LOCK_NOTI_COUNT: 70024,
    /** Version refusal. */
    ERR_VERSION_MORE_THAN_604: 70025,
    /** Version refusal. */
    ERR_VERSION_RESERVED: 70026,
    /** Already exists: device bound, task pending, user added. */
    ERR_HTTP_SERVER_DATA_EXIST: 70027,
    /** Device offline. */
    ERR_HTTP_SERVER_DEVICE_OFFLINE: 70028,
    /** The video service has run out. */
    ERR_HTTP_SERVER_DEVICE_TIMELEFT_INADEQUATE: 70029,
    /** Video link with the lock timed out. */
    ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT: 70030,
    /** The lock does not support custom themes. */
    ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME: 70031,
    /** The theme does not exist. */
    ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST: 70032,
    /** The lock holds its maximum of themes. */
    ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT: 70033,
    /** The theme operation has already reached the lock. */
    ERR_HTTP_SERVER_DEVICE_THEME_HAD_SYNCED: 70034,
    /** The theme operation has not reached the lock yet. */
    ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED: 70035,
    /** No permission for the device operation. */
    ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED: 70036,
    /** The purchase would pass the longest allowed service duration. */
    ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION: 70037,
    /** Device not activated. */
    ERR_DEVICE_NOT_ACTIVATED: 70038,
    /** The device's authorisation is missing or expired. */
    ERR_NOT_EXIST_LICENSE_EXPIRE: 70039,
  },
};

export type Settings = Readonly<typeof values>;

export const settings: Settings = values;
