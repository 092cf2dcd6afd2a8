/**
 * Everything that differs from one deployment to the next: hosts, credentials, keys, built-in
 * passwords. The values here are those of development, where the simulated world answers for every
 * host. A phone build takes settings.native.ts in place of this file: the same names with the
 * platform's own values, never committed. No secret of either file is ever logged or shown.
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
};

export type Settings = Readonly<typeof values>;

export const settings: Settings = values;
