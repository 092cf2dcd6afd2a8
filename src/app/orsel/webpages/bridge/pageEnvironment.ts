/*
 * Puts together the web server and the page paths that this build uses. `DEF_ENV` selects one
 * entry of `environments`, which is exported as `pageEnvironment`. Its `BASE_URL` is also what
 * `isPlatformPage` compares with, so another choice changes both the pages that are opened and the
 * pages whose messages are accepted.
 */
import { settings } from '@orsel/foundation/settings';

/**
 * Shared start of the paths for most of the bundled page apps. It begins with "/" but doesn't end
 * with one, so each path below adds its own separator. `/lockSet/#` therefore becomes
 * `/webapp/app/quillmarshV4/lockSet/#`.
 */
const appPath = '/webapp/app/quillmarshV4';

/**
 * Most pages read their route and their parameters from the part after "#", which isn't sent to the server.
 */
const paths = {
  /** The pages with live video. */
  H5_URL: `${appPath}/video/index.html#`,
  VIDEO_VIEWER_H5_URL: '/webapp/mp4play.html',
  THEME_CROPPER_H5_URL: '/webapp/cropper.html',
  LOCK_DEVICE_SETTING_H5_URL: `${appPath}/lockSet/#`,
  LOCK_VOLUME_SETTING_H5_URL: `${appPath}/lockSet/#/DeviceSystemSetting/pages/VolumeSetting/pages/VolumeSettingPage`,
  LOCK_OPEN_KEEP_ALIVE_H5_URL: `${appPath}/lockSet/#/DeviceSystemSetting/pages/VideoSetting/pages/VideoSettingPage`,
  LOCK_OPEN_VOICE_MSG_H5_URL_Trial: `${appPath}/voiceMsgComingSoon/#/VoiceMessage/pages/VoiceMessageDetail/index`,
  LOCK_OPEN_VOICE_MSG_H5_URL: `${appPath}/voiceMsg/#/VoiceMessage/pages/VoiceMessageDetail/index`,
  LOCK_OPEN_TEMP_PASSWORD_H5_URL: `${appPath}/tempPwd/#/TempPassword/pages/CreateTempPassword/index`,
  SELECT_ADD_DEVICE_H5_URL: `${appPath}/AddDevice/#/AddDevice/pages/SelectDevice/index`,
  ADD_DEVICE_RESULT_H5_URL: `${appPath}/AddDevice/#/AddDevice/pages/AddDeviceResult/index`,
  BJ6_BLE_PARING_H5_URL: `${appPath}/AddDevice/#/AddDevice/pages/BlePairing/index`,
  PAY_PKG_AVAILABLE_SERVICE_LIST_H5_URL: `${appPath}/payPkg/#/PayPkg/pages/AvailableServiceList/index`,
  PAY_PKG_MY_BUY_ORDERS_H5_URL: `${appPath}/payPkg/#/PayPkg/pages/ServiceOrderHistory/index`,
  PAY_PKG_WX_PAY_H5_URL: `${appPath}/payPkg/#/PayPkg/pages/Redirect2WxPay/index`,
  PAY_PKG_SELECT_BUY_SKU: `${appPath}/payPkg/#/PayPkg/pages/SelectBuySKU/index`,
  PAY_PKG_BUY_H5_URL: `${appPath}/payPkg/#/PayPkg/pages/ServicePurchase/index`,
  ACTIVATE_DEVICE_H5_URL: '/activateV2/getActivateCode.html#',
  DEACTIVATE_DEVICE_H5_URL: '/activateV2/reverseActivateCode.html#',
  USER_LIST_H5_URL: `${appPath}/lockUser/#/Users/pages/UserList/index`,
  ADD_USER_H5_URL: `${appPath}/lockUser/#/Users/pages/AddLockUser/index`,
  ADD_PHONE_TO_USER_H5_URL: `${appPath}/lockUser/#/Users/pages/SelectSetUser/index`,
  ADD_PASSWORD_TO_USER_H5_URL: `${appPath}/lockUser/#/Users/pages/UserPassword/index`,
  SAFE_CENTER_H5_URL: `${appPath}/safeCenter/#/SafetyCenter/pages/SafeCenter/index`,
  NOTI_SET_H5_URL: `${appPath}/safeCenter/#/SafetyCenter/pages/NotiSet/index`,
  AI_BUTLER_H5_URL: `${appPath}/aiButler/#/AIButler/pages/AIButlerHome/index`,
};

/** Web servers of the platform: A and B for production, C and D for tests. */
const environments = {
  A_ENV: { EVN: 'A_ENV', BASE_URL: settings.platformUrl, ...paths },
  B_ENV: { EVN: 'B_ENV', BASE_URL: settings.platformUrl },
  C_ENV: { EVN: 'C_ENV', BASE_URL: settings.testPlatformUrl, ...paths },
  D_ENV: { EVN: 'D_ENV', BASE_URL: settings.testPlatformUrl },
};

/**
 * Must name an entry that includes `paths`, so `A_ENV` or `C_ENV`. The other two have only a name
 * and a base URL, so reading a page path from them doesn't compile. The check works because this
 * constant has the literal type 'A_ENV' and not just `string`.
 */
const DEF_ENV = 'A_ENV';

/** The environment whose pages this build shows. */
export const pageEnvironment = environments[DEF_ENV];
