/*
 * Pins down the exact query strings that pages receive, including order and encoding, for one
 * fixed lock, user, language and time. The expected strings are assembled from fragments that
 * mirror the parameter groups in `pageUrl.ts`, and a table test compares them with the output of
 * `createPageUrl`. Separate tests cover the older temporary password screen, payment URLs and the
 * title encoding on iOS.
 */
import { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { setLanguage } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { BASE_URL } from './bridge/platformPages';
import { createPageUrl, createTempPasswordUrl } from './pageUrl';
import type { WebPageParams } from './WebPageParams';

const { WEB_VIEW_TYPE: pageType } = webPages;

/**
 * One-letter IDs show which property filled which parameter. The name and model contain characters
 * that need encoding, so a skipped or doubled encoding step changes the result.
 */
const lockInfo = new CardDeviceInfoModel({
  devId: 'V',
  deviceId: 'D',
  sn: 'L',
  nickname: 'Tür & #1 门',
  deviceModel: 'U3M+',
  architectureType: 'General',
  extData: { batteryValue: 55 },
});
// Deliberately not 1: `isAdmin=2` then proves that a page gets the user's role, and `isAdmin=1`
// that it gets the fixed one.
lockInfo.appUserRole = 2;

beforeEach(() => {
  setLanguage('zhHK');
  Config.getInstance().setUserInfo({
    sessionId: 'S',
    userId: 7,
    account: '13800000001',
    countryCode: '86',
    nickName: '',
    userAvatar: '',
    newUser: false,
    quickUnlock: false,
  });
  // Without a fixed clock, `time` and `timestamp` would differ on each run.
  jest.spyOn(Date, 'now').mockReturnValue(1_700_000_000_000);
});

/**
 * UTF-8 bytes, each percent-encoded: "ü" gives `%C3%BC` and "门" gives `%E9%97%A8`. A bare `&`
 * would start a new parameter, and a bare `#` would end the query.
 */
const name = 'name=T%C3%BCr%20%26%20%231%20%E9%97%A8';
const phoneModel = 'phoneModel=Test%20phone';
const app = `language=zhHK&appId=10001&secret=${settings.appSecret}&appVersion=1.0.0&appIntVersion=1`;
const userParams = 'ctyCode=86&pNum=13800000001';

/**
 * Video pages use the names `did`, `sn` and `pf` for what other pages call `deviceId`, `lockSn`
 * and `platform`.
 */
const video = `sid=S&did=D&sn=L&devId=V&${name}&bat=55&${userParams}&pf=0&statusBarHeight=24&${app}&appUserId=7&isAdmin=2`;
/**
 * The final `keyIds=` shows that a named parameter without a value is still sent, just empty.
 */
const settingsOfLock = `sid=S&devId=V&deviceId=D&platform=0&os=android&lockSn=L&${phoneModel}&${name}&statusBarHeight=24&isAdmin=2&${app}&appUserId=7&appName=Lumora&keyIds=`;
/**
 * `isAdmin` is 1 although the lock's role is 2, because this group has a fixed role.
 */
const voice = `sid=S&deviceId=D&platform=0&os=android&lockSn=L&${phoneModel}&${name}&statusBarHeight=24&isAdmin=1&${app}&appUserId=7&userId=3&userName=%E5%B0%8F%E6%98%8E&time=1700000000000`;
const sessionAndPhone = `sid=S&platform=0&os=android&${phoneModel}&statusBarHeight=24`;
const purchase = `${sessionAndPhone}&isAdmin=1&${app}&appUserId=7&wxAppId=${settings.wechatAppId}`;
/**
 * The `+` stays bare here, whereas `users` expects `U3M%2B`. The two forms can't be merged.
 */
const lockParams = `devId=V&deviceId=D&lockSn=L&${name}&deviceModel=U3M+`;
const newDevice = `${sessionAndPhone}&${app}&appUserId=7&keyIds=&${userParams}&appName=Lumora`;
const users = `sid=S&platform=0&statusBarHeight=24&${app}&keyIds=&${userParams}&appName=Lumora&deviceId=D&devId=V&lockSn=L&${name}&isAdmin=2&architectureType=General&deviceModel=U3M%2B&os=android&${phoneModel}&appUserId=7`;
const safety = `sid=S&platform=0&statusBarHeight=24&${app}&os=android`;
/**
 * The lock's role is used here; the fixed 1 applies only when the role is 0 or missing.
 */
const butler = `sid=S&deviceId=D&platform=0&os=android&lockSn=L&${phoneModel}&${name}&statusBarHeight=24&isAdmin=2&${app}&appUserId=7&devId=V&time=1700000000000`;

const userInfo = { id: 3, userName: '小明' };
const scannedCode = { sn: 'a+b', rand: '1/2', sign: 'c=' };
const extraData = { category: 1, type: 2, spec: 4, specId: 'p' };

// Some rows guard falsy values: `flag: 0` and `closeMicAndSpeaker: false` must arrive as `flag=0`
// and `closeMic=false`. An undefined `closeMicAndSpeaker` drops its parameter, while a missing
// title leaves `headerTitle=`.
test.each<[keyof typeof pageType, Partial<WebPageParams>, string, string]>([
  // Page type, route parameters, end of the path, query string
  [
    'VIDEO_TALK_PROMPT',
    { lockInfo },
    'remoteUnlockPrompt',
    `${video}&unlockLimited=0&hasMicAuth=true`,
  ],
  [
    'VIDEO_MONITOR',
    { lockInfo, tid: 't', closeMicAndSpeaker: false },
    'remoteOptPage',
    `${video}&unlockLimited=0&closeMic=false&hasMicAuth=true&tid=t`,
  ],
  [
    'VIDEO_TALK_CHECK',
    { lockInfo, keySn: '0042af99' },
    'remoteUnlockCheck',
    // Only the digits before the first letter, without leading zeros.
    `${video}&unlockLimited=0&hasMicAuth=true&keySn=42`,
  ],
  ['LOCK_SETTING', { lockInfo }, 'lockSet/#', settingsOfLock],
  ['LOCK_VOLUME_SETTING', { lockInfo }, 'VolumeSettingPage', `${settingsOfLock}&fromSetting=0`],
  ['OPEN_KEEP_ALIVE', { lockInfo }, 'VideoSettingPage', `${settingsOfLock}&fromSetting=0`],
  ['TEMP_PASSWORD', { lockInfo }, 'CreateTempPassword/index', settingsOfLock],
  [
    'USER_VOICE_MSG',
    { lockInfo, userInfo },
    'voiceMsg/#/VoiceMessage/pages/VoiceMessageDetail/index',
    voice,
  ],
  [
    'USER_VOICE_MSG_Trial',
    { lockInfo, userInfo },
    'voiceMsgComingSoon/#/VoiceMessage/pages/VoiceMessageDetail/index',
    voice,
  ],
  ['PAY_PKG_AVAILABLE_SERVICE', {}, 'AvailableServiceList/index', purchase],
  [
    'PAY_PKG_MY_BY_ORDERS',
    { lockInfo },
    'ServiceOrderHistory/index',
    `${purchase}&${lockParams}&fromType=1`,
  ],
  [
    'PAY_PKG_SELECT_BUY_SKU',
    { lockInfo, flag: 0, headerTitle: '云', extraData },
    'SelectBuySKU/index',
    `${purchase}&${lockParams}&fromType=1&flag=0&headerTitle=云&category=1&type=2&spec=4&specId=p`,
  ],
  [
    'PAY_PKG_BUY',
    { lockInfo, flag: 1 },
    'ServicePurchase/index',
    `${purchase}&${lockParams}&fromType=1&flag=1&headerTitle=`,
  ],
  ['SELECT_ADD_DEVICE', {}, 'SelectDevice/index', newDevice],
  [
    'ADD_DEVICE_RESULT',
    { qrResult: 'a&b' },
    'AddDeviceResult/index',
    `${newDevice}&fromCardHomePage=1&qrResult=a%26b`,
  ],
  [
    'BLE_PAIRING',
    // The app's own values for `sid` and `appUserId` stay.
    { extraParams: { v: '1', sid: 'other', 'k=': '#', appUserId: '666' } },
    'BlePairing/index',
    `${newDevice}&v=1&k%3D=%23`,
  ],
  [
    'ACTIVATE_DEVICE',
    scannedCode,
    '/activateV2/getActivateCode.html#',
    `${newDevice}&sn=a%2Bb&rand=1%2F2&sign=c%3D`,
  ],
  [
    'DEACTIVATE_DEVICE',
    scannedCode,
    '/activateV2/reverseActivateCode.html#',
    `${newDevice}&sn=a%2Bb&rand=1%2F2&sign=c%3D`,
  ],
  ['USER_LIST', { lockInfo }, 'UserList/index', users],
  ['ADD_USER', { lockInfo }, 'AddLockUser/index', `${users}&fromType=1`],
  ['ADD_PHONE_TO_USER', { lockInfo }, 'SelectSetUser/index', `${users}&fromType=1`],
  ['ADD_PASSWORD_TO_USER', { lockInfo }, 'UserPassword/index', `${users}&operation=3&fromType=1`],
  ['BJ6_AUTH_BIND_TO_USER', { lockInfo }, 'SelectSetUser/index', `${users}&fromType=1&type=2`],
  ['SAFE_CENTER', {}, 'SafeCenter/index', safety],
  ['NOTI_SET', {}, 'NotiSet/index', `${safety}&fromType=1`],
  ['AI_BUTLER', { lockInfo }, 'AIButlerHome/index', butler],
])('builds the URL for %s', (type, params, path, query) => {
  const pageUrl = createPageUrl({ type: pageType[type], ...params });
  const [pagePath = '', ...actualQuery] = pageUrl.split('?');
  // Comparing the whole array also catches a missing query or a second `?`, which would give zero
  // or two elements.
  expect(actualQuery).toEqual([query]);
  expect(pagePath.startsWith(`${BASE_URL}/`)).toBe(true);
  expect(pagePath.endsWith(path)).toBe(true);
});

test('sends fewer parameters and a timestamp from the older screen for temporary passwords', () => {
  // Unlike `settingsOfLock` for the same page type, this has an empty `phoneModel`, a fixed
  // `isAdmin=1`, and only `language` from the `app` group.
  const expectedQuery = `sid=S&deviceId=D&devId=V&platform=0&os=android&lockSn=L&phoneModel=&${name}&statusBarHeight=24&isAdmin=1&language=zhHK&timestamp=1700000000000`;
  expect(createTempPasswordUrl({ type: pageType.TEMP_PASSWORD, lockInfo }).split('?')[1]).toBe(
    expectedQuery,
  );
});

test('uses the given URL for a payment', () => {
  // Its own `?` and `#` must survive: no base URL, parameters or encoding may be added.
  const url = 'https://pay.example/?order=1&x=#y';
  // The type is passed as text to check that it is converted before the comparison.
  expect(createPageUrl({ type: `${pageType.REDIRECT_TO_PAY}`, url })).toBe(url);
});

test('encodes the header title on iOS', () => {
  jest.spyOn(device, 'os', 'get').mockReturnValue('ios');
  // The title is the last parameter, so `$` can anchor the match. On Android, the table expects
  // the same title unencoded.
  expect(createPageUrl({ type: pageType.PAY_PKG_BUY, headerTitle: '云' })).toMatch(
    /Title=%E4%BA%91$/,
  );
});
