import { DomainType } from '../constants/DomainType';
import { errorCodes } from '../constants/errorCodes';
import type { BaseException } from '../errors/BaseException';
import { expectedSignInCodes } from '../errors/expectedSignInCodes';
import { Log } from '../log/Log';

/** Operations whose errors are always expected. */
const ignoredRequests: ReadonlySet<number> = new Set([
  DomainType.ACCOUNT_GET_LAST_ACCOUNT,
  DomainType.ACCOUNT_LOGOUT,
  DomainType.ACCOUNT_IS_LOGIN,
  DomainType.ACCOUNT_CONTROL_INIT_SDK,
  DomainType.LOCAL_MANAGER_GET_BLE_STATE,
  DomainType.LOCAL_MANAGER_START_ADVERTISING,
  DomainType.LOCAL_MANAGER_START_BLEADVERTISING,
  DomainType.LOCAL_MANAGER_STOP_ADVERTISING,
  DomainType.LOCAL_GET_LOCK_HOME_DETAIL,
  DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE_POINT,
  DomainType.LOCAL_MANAGER_CHECK_APP_HOTFIX,
  DomainType.USERS_GET_CERT_ID,
  DomainType.CHECK_PHONE_SUPPORT_SAFE_TRUST_ZONE_POPUPWINDOW,
  DomainType.LOCAL_MANAGER_OPEN_ANDROID_NATIVE_BLE,
  DomainType.LOCAL_MANAGER_CHECK_LOCK_CONNECTED,
  DomainType.MANAGE_HOME_USERS_GET_USER_LIST,
  DomainType.CARD_USER_BEHAVIOR_STATISTICS,
  DomainType.CARD_COLLECT_KEY_USE_INFO,
  DomainType.LOCAL_MANAGER_FEEDBACK,
  DomainType.SANITIZER_LOCAL_UPLOAD_DEVICE_SYSTEM_RECORD,
  DomainType.ACCOUNT_CONTROL_DOWNLOAD_AVATAR,
  DomainType.GENERAL_LOCK_LOCAL_CLOSE_REMOTE_LOOK,
  DomainType.GENERAL_LOCK_LOCAL_REMOTE_LOOK_OPT_LIST_RESULT,
]);

const expectedRejections: ReadonlySet<unknown> = new Set([
  errorCodes.ERR_HTTP_SERVER_DATA_EXIST,
  errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE,
  errorCodes.ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK,
  errorCodes.ERR_HTTP_SERVER_DEVICE_TIMELEFT_INADEQUATE,
  errorCodes.ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT,
  errorCodes.ERR_UNTREATED_LOCK_NOTI_COUNT,
  errorCodes.ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME,
  errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST,
  errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT,
  errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_HAD_SYNCED,
  errorCodes.ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED,
  errorCodes.ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED,
  errorCodes.ERROR_HTTP_NOTI_NOT_EXIST,
  errorCodes.ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION,
]);

/** True if the error is expected, so that the app doesn't report it to the developers. */
export function filterException({ requestType, code }: BaseException): boolean {
  Log('filterException requestType -> ', requestType, 'code -> ', code);
  return (
    (requestType !== undefined && ignoredRequests.has(requestType)) ||
    expectedSignInCodes.has(code) ||
    expectedRejections.has(code)
  );
}
