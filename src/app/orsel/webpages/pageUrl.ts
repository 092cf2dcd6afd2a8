import { identity } from '@orsel/foundation/constants/identity';
import { webPages } from '@orsel/foundation/constants/webPages';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { pageEnvironment } from './bridge/pageEnvironment';
import { encodeText, pageQuery, type QueryPart, queryNames } from './pageQuery';
import type { WebPageParams } from './WebPageParams';

type Query = readonly QueryPart[];

const { WEB_VIEW_TYPE: pageType } = webPages;
const { BASE_URL, ...paths } = pageEnvironment;

// Parameters of each group of pages. Keep their order, in case a page depends on it.

const app = queryNames('language appId secret appVersion appIntVersion');
/** For pages that treat every user as the lock's administrator. */
const adminRole = { isAdmin: 1 };
/** Makes each URL unique, so that the page isn't cached. */
const cacheBuster = () => ({ time: Date.now() });

const video: Query = [
  ...queryNames('sid did sn devId name bat ctyCode pNum pf statusBarHeight'),
  ...app,
  ...queryNames('appUserId isAdmin'),
  ({ lockInfo }) => ({ unlockLimited: lockInfo?.unlockLimited ? 1 : 0 }),
  ({ closeMicAndSpeaker: closeMic }) => (closeMic === undefined ? {} : { closeMic }),
  // True even without the microphone permission: the call is then muted.
  { hasMicAuth: true },
  ({ tid }) => (tid ? { tid } : {}),
  ({ keySn }) => truncatedKeySn(keySn),
];

const lockSettings: Query = [
  ...queryNames('sid devId deviceId platform os lockSn phoneModel name statusBarHeight isAdmin'),
  ...app,
  'appUserId',
  // The same name in all languages, unlike the `appName` of other pages.
  { appName: encodeText(identity.APP_DEVELOPER.APP_NAME) },
  'keyIds',
];

const voiceMessage: Query = [
  ...queryNames('sid deviceId platform os lockSn phoneModel name statusBarHeight'),
  adminRole,
  ...app,
  'appUserId',
  ({ userInfo }) => ({ userId: userInfo?.id, userName: encodeText(userInfo?.userName) }),
  cacheBuster,
];

const purchase: Query = [
  ...queryNames('sid platform os phoneModel statusBarHeight'),
  adminRole,
  ...app,
  ...queryNames('appUserId wxAppId'),
  ({ lockInfo }) =>
    lockInfo
      ? {
          devId: lockInfo.devId,
          deviceId: lockInfo.deviceId,
          lockSn: lockInfo.lockSn,
          name: encodeText(lockInfo.name),
          // Not encoded, unlike the `deviceModel` of other pages.
          deviceModel: lockInfo.deviceModel,
        }
      : {},
];
const orders: Query = [...purchase, { fromType: 1 }];
const offers: Query = [
  ...orders,
  ({ flag, headerTitle = '' }) => ({
    flag,
    // The pages expect an encoded title on iOS, but not on Android.
    headerTitle: isiOS() ? encodeText(headerTitle) : headerTitle,
  }),
];

const newDevice: Query = [
  ...queryNames('sid platform os phoneModel statusBarHeight'),
  ...app,
  ...queryNames('appUserId keyIds ctyCode pNum appName'),
];
const activation: Query = [
  ...newDevice,
  ({ sn, rand, sign }) => ({ sn: encodeText(sn), rand: encodeText(rand), sign: encodeText(sign) }),
];

const lockUsers: Query = [
  ...queryNames('sid platform statusBarHeight'),
  ...app,
  ...queryNames('keyIds ctyCode pNum appName deviceId devId lockSn name isAdmin architectureType'),
  ...queryNames('deviceModel os phoneModel appUserId'),
];

const safetyCenter: Query = [...queryNames('sid platform statusBarHeight'), ...app, 'os'];

const butler: Query = [
  ...queryNames('sid deviceId platform os lockSn phoneModel name statusBarHeight'),
  // The app opens this page only for the lock's administrator.
  ({ lockInfo }) => ({ isAdmin: lockInfo?.appUserRole || adminRole.isAdmin }),
  ...app,
  ...queryNames('appUserId devId'),
  cacheBuster,
];

const tempPasswords: Query = [
  ...queryNames('sid deviceId devId platform os lockSn'),
  { phoneModel: '' },
  ...queryNames('name statusBarHeight'),
  adminRole,
  'language',
  () => ({ timestamp: Date.now() }),
];

/**
 * Keyed by `WEB_VIEW_TYPE`. Parameters such as `fromType` and `operation` tell the page where it was opened and
 * what it should show.
 */
const pages: Readonly<Partial<Record<number, readonly [path: string, query: Query]>>> = {
  [pageType.VIDEO_TALK_PROMPT]: [`${paths.H5_URL}/remoteUnlockPrompt`, video],
  [pageType.VIDEO_MONITOR]: [`${paths.H5_URL}/remoteOptPage`, video],
  [pageType.VIDEO_TALK_CHECK]: [`${paths.H5_URL}/remoteUnlockCheck`, video],
  [pageType.LOCK_SETTING]: [paths.LOCK_DEVICE_SETTING_H5_URL, lockSettings],
  [pageType.LOCK_VOLUME_SETTING]: [
    paths.LOCK_VOLUME_SETTING_H5_URL,
    [...lockSettings, { fromSetting: 0 }],
  ],
  [pageType.OPEN_KEEP_ALIVE]: [
    paths.LOCK_OPEN_KEEP_ALIVE_H5_URL,
    [...lockSettings, { fromSetting: 0 }],
  ],
  [pageType.TEMP_PASSWORD]: [paths.LOCK_OPEN_TEMP_PASSWORD_H5_URL, lockSettings],
  [pageType.USER_VOICE_MSG]: [paths.LOCK_OPEN_VOICE_MSG_H5_URL, voiceMessage],
  [pageType.USER_VOICE_MSG_Trial]: [paths.LOCK_OPEN_VOICE_MSG_H5_URL_Trial, voiceMessage],
  [pageType.PAY_PKG_AVAILABLE_SERVICE]: [paths.PAY_PKG_AVAILABLE_SERVICE_LIST_H5_URL, purchase],
  [pageType.PAY_PKG_MY_BY_ORDERS]: [paths.PAY_PKG_MY_BUY_ORDERS_H5_URL, orders],
  [pageType.PAY_PKG_SELECT_BUY_SKU]: [
    paths.PAY_PKG_SELECT_BUY_SKU,
    [
      ...offers,
      ({ extraData: { category, type, spec, specId } = {} }) => ({ category, type, spec, specId }),
    ],
  ],
  [pageType.PAY_PKG_BUY]: [paths.PAY_PKG_BUY_H5_URL, offers],
  [pageType.SELECT_ADD_DEVICE]: [paths.SELECT_ADD_DEVICE_H5_URL, newDevice],
  [pageType.ADD_DEVICE_RESULT]: [
    paths.ADD_DEVICE_RESULT_H5_URL,
    [...newDevice, ({ qrResult }) => ({ fromCardHomePage: 1, qrResult: encodeText(qrResult) })],
  ],
  [pageType.BLE_PAIRING]: [paths.BJ6_BLE_PARING_H5_URL, [...newDevice, scannedFields]],
  [pageType.ACTIVATE_DEVICE]: [paths.ACTIVATE_DEVICE_H5_URL, activation],
  [pageType.DEACTIVATE_DEVICE]: [paths.DEACTIVATE_DEVICE_H5_URL, activation],
  [pageType.USER_LIST]: [paths.USER_LIST_H5_URL, lockUsers],
  [pageType.ADD_USER]: [paths.ADD_USER_H5_URL, [...lockUsers, { fromType: 1 }]],
  [pageType.ADD_PHONE_TO_USER]: [paths.ADD_PHONE_TO_USER_H5_URL, [...lockUsers, { fromType: 1 }]],
  [pageType.ADD_PASSWORD_TO_USER]: [
    paths.ADD_PASSWORD_TO_USER_H5_URL,
    [...lockUsers, { operation: 3, fromType: 1 }],
  ],
  [pageType.BJ6_AUTH_BIND_TO_USER]: [
    paths.ADD_PHONE_TO_USER_H5_URL,
    [...lockUsers, { fromType: 1, type: 2 }],
  ],
  [pageType.SAFE_CENTER]: [paths.SAFE_CENTER_H5_URL, safetyCenter],
  [pageType.NOTI_SET]: [paths.NOTI_SET_H5_URL, [...safetyCenter, { fromType: 1 }]],
  [pageType.AI_BUTLER]: [paths.AI_BUTLER_H5_URL, butler],
};

/** Returns the page's URL with all parameters, or an empty string for an unknown type. */
export function createPageUrl(page: WebPageParams): string {
  const type = Number(page.type);
  if (type === pageType.REDIRECT_TO_PAY) {
    return page.url ?? '';
  }
  const [path, query] = pages[type] ?? [];
  return path && query ? `${BASE_URL}${path}?${pageQuery(query, page)}` : '';
}

/** For `TempPasswordWebviewPage`, which passes fewer parameters than `GeneralWebViewPage`. */
export const createTempPasswordUrl = (page: WebPageParams): string =>
  `${BASE_URL}${paths.LOCK_OPEN_TEMP_PASSWORD_H5_URL}?${pageQuery(tempPasswords, page)}`;

/**
 * Parameters from a scanned QR code. Anybody can print a QR code, so its parameters never overwrite the app's
 * own, such as the signed-in user.
 */
function scannedFields({ extraParams = {} }: WebPageParams) {
  const fields = Object.entries(extraParams)
    .filter(([name]) => !newDevice.some((part) => part === name))
    .map(([name, value]) => [encodeText(name), encodeText(value)]);
  return Object.fromEntries(fields);
}

/**
 * The page gets only the start of the hexadecimal serial number: the digits before the first letter, without
 * leading zeros. For example, "0012ab34" becomes 12.
 */
function truncatedKeySn(keySn = '') {
  const [, digits] = /^0*(\d+)/.exec(keySn) ?? [];
  return digits === undefined ? {} : { keySn: digits };
}
