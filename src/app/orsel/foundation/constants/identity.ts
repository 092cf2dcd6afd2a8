import { settings } from '../settings';

const { platformUrl, testPlatformUrl } = settings;

const requestHeaders = {
  version: 'V9',
  'Content-Type': 'application/json',
  device: 'SmartLock',
} as const;

const userAgreement = `${platformUrl}/webapp/privacyPolicy/quillmarsh_eula`;
const privacyPolicy = `${platformUrl}/webapp/privacyPolicy/quillmarsh_privacy`;

const licenses = {
  USER_MANUAL: {
    zhCN: `${userAgreement}.html`,
    zhHK: `${userAgreement}_zhHK.html`,
    en: `${userAgreement}_en.html`,
  },
  USER_PRIVACY: {
    zhCN: `${privacyPolicy}.html`,
    zhHK: `${privacyPolicy}_zhHK.html`,
    en: `${privacyPolicy}_en.html`,
  },
} as const;

/** Identity of the app, links to its legal pages, and credentials for other services. */
export const identity = {
  // Not the version of the app, which is `device.appVersion`.
  VERSION: '1.0.0',
  DEVICE: 'SmartLock',

  PLATFORM: { android: 'Android', ios: 'iOS' },
  defaultHeaders: {
    android: { ...requestHeaders, platform: 'Android' },
    ios: { ...requestHeaders, platform: 'iOS' },
  },
  PHONE_DEVICE_TYPE: { android: 0, ios: 1 },

  APP_DEVELOPER: {
    APP_NAME: 'Lumora',
    BRAND_NAME: 'Tolvin智能',
    COMPANY_HOME_URL_TIP: settings.brandUrl.replace(/^https?:\/\//, ''),
    COMPANY_HOME_URL: settings.brandUrl,
    COMPANY_CUSTOMER_SERVICE_HOTLINE_PHONE: settings.customerServicePhone,
    COMPANY_WECHAT_PUBLIC_NUMBER: settings.wechatPublicAccount,
    APP_LICENSE_URL: licenses,
    /** URL prefixes in the QR codes that activate and deactivate a device. `_C`: in the test environment. */
    ACTIVATE_URL: {
      ACTIVATE: `${platformUrl}/activateV2/getActivateCode.html`,
      REVERSE_ACTIVATE: `${platformUrl}/activateV2/reverseActivateCode.html`,
      ACTIVATE_C: `${testPlatformUrl}/activateV2/getActivateCode.html`,
      REVERSE_ACTIVATE_C: `${testPlatformUrl}/activateV2/reverseActivateCode.html`,
    },
    BIND_DEVICE_URL: { BIND_DEVICE: `${platformUrl}/bind-device` },
    /** URL prefix in a BLE pairing QR code. */
    BLE_PAIRING_URL: { BLE_PAIRING: `${platformUrl}/blenetconfig` },
    APP_URL_MANUAL: licenses.USER_MANUAL.zhCN,
    APP_URL_PRIVACY: licenses.USER_PRIVACY.zhCN,
    APP_URL_FAQ: `${settings.brandUrl}/faq.html`,
    APP_SERVER_API_URL: platformUrl,
    /** `useInlineHtml` must stay false: the app contains no inline page. */
    CAPTCHA_H5: { useInlineHtml: false, pagePath: '/webapp/app/captcha/index.html' },
    LUMORA_APP: { APPID: settings.appId, SCRECT: settings.appSecret },
    AGORA_APPID: settings.agoraAppId,
    IOS_ALIPUSH_APPKEY: settings.iosPushAppKey,
    IOS_ALIPUSH_APPSECRET: settings.iosPushAppSecret,
    IOS_APPSTORE_APPID: settings.iosStoreId,
  },

  ADD_B3_LOCK_GUIDE_H5_URL: `${settings.platformDomainUrl}/add_b3/add_b3.html`,

  /** Accounts of app store reviewers. */
  REVIEW_TEST_ACCOUNT: {
    IOS: settings.reviewAccountIos,
    ANDROID: settings.reviewAccountAndroid,
  },

  /** Usage statistics of the phone's keys for locks. */
  USER_ACTION: {
    ACTION_ID: { ACTION_KEY: 'A0100' },
    ACTION_STATUS: { INIT: 0, REPORTED: 1 },
    ACTION_KEY_FEATURE_ADD_LOCK: 0,
    ACTION_KEY_FEATURE_BLE_UNLOCK: 1,
    ACTION_KEY_FEATURE_REMOTE_UNLOCK: 2,
    ACTION_KEY_FEATURE_CREATE_TEMP: 3,
    ACTION_KEY_FEATURE_USER_MANAGE: 4,
    ACTION_KEY_FEATURE_KEY_MANAGE: 5,
  },
} as const;
