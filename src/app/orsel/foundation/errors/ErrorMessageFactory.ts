import { strings } from '@orsel/i18n/strings';
import type { Texts } from '@orsel/i18n/Texts';
import { BleErrorCode } from '../constants/BleErrorCode';
import { DomainType } from '../constants/DomainType';
import { errorCodes } from '../constants/errorCodes';
import { Log } from '../log/Log';

const SERVER_MESSAGE = Symbol('message of the server');
/** The screen decides: it shows its own message, a general one, or none. */
const NO_MESSAGE = Symbol('no message');
const PHONE_NOT_AUTHORIZED = Symbol('phone not authorized');
const DEVICE_REMOVED = Symbol('device removed');

type Message =
  | keyof Texts['errorMessage']
  | typeof SERVER_MESSAGE
  | typeof NO_MESSAGE
  | typeof PHONE_NOT_AUTHORIZED
  | typeof DEVICE_REMOVED;

/** Checked first, because the error code is more specific than the operation. */
const messageByCode: Record<number, Message | ((requestType: number) => Message)> = {
  [errorCodes.SOCKET_TIMEOUT_ERROR]: timeoutMessage,
  [errorCodes.DA_ERROR_CLOUD_REQ_TIMEOUT]: timeoutMessage,
  [errorCodes.SOCKET_ERROR]: 'networkError',
  [errorCodes.DA_ERROR_CLOUD_CNT_RESOLVE_HOST]: 'dnsParseError',
  [errorCodes.DA_ERROR_CLOUD_CNT_CONNECT_HOST]: 'connectServerError',
  [errorCodes.DA_ERROR_CURL_REQ_FAILD]: 'httpReqError',
  [errorCodes.ERROR_HTTP_400]: 'reqError',
  [errorCodes.ERROR_HTTP_404]: 'serverResourceNotFind',
  [errorCodes.ERROR_HTTP_500]: 'serverApiError',
  [errorCodes.ERROR_HTTP_502]: 'serverApiError',
  [errorCodes.ERROR_HTTP_503]: 'serverApiError',
  [errorCodes.ERROR_SYSTEM_ERROR]: 'serverApiError',
  [errorCodes.ERROR_SYSTEM_ERROR2]: 'serverApiError',
  [errorCodes.ERROR_HTTP_SEND_CODE_ERROR_OFTEN]: 'sendSMSOften',
  [errorCodes.ERROR_HTTP_CAPTCHA_VERIFY_FAIL]: 'captchaVerifyFail',
  [errorCodes.ERROR_HTTP_SEND_CODE_ERROR_SERVER]: 'serverSendSMSError',
  [errorCodes.ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP]: 'phoneTimeWrong',
  [errorCodes.ERROR_HTTP_LOGIN_CODE_ERROR]: 'smsError',
  [errorCodes.ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR]: 'smsError',
  [errorCodes.DA_ERROR_CLOUD_CODE_INVALID]: 'smsError',
  [errorCodes.ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED]: 'phoneHasBeenRegistered',
  [errorCodes.ERROR_BLE_ERROR]: 'optError',
  [BleErrorCode.BLE_CURRENT_KEY_NO_EXIT]: PHONE_NOT_AUTHORIZED,
  [errorCodes.ERR_VKM_CERT_ISSUER_VERIFY_FAILED]: 'lockCertVerifyError',
  [errorCodes.ERR_VERIFY_VKM_SIGN_FAIL]: 'lockSignVerifyError',
  [errorCodes.ERR_VERIFY_SERVER_SIGN_FAIL]: 'serviceSignVerifyError',
  [errorCodes.DA_ERROR_CLOUD_CODE_EXPIRED]: 'smsExpiredError',
  [errorCodes.ERROR_HTTP_FEEDBACK_MAX_COUNT]: 'feedbackMaxCountError',
  [errorCodes.ERR_HTTP_SERVER_DEVICE_OFFLINE]: 'ERROR_LOCK_NOT_ONLINE',
  [errorCodes.ERROR_HTTP_USER_NOT_AUTH]: DEVICE_REMOVED,
  [errorCodes.ERR_UNTREATED_LOCK_NOTI_COUNT]: SERVER_MESSAGE,
  [errorCodes.ERR_VERSION_MORE_THAN_604]: SERVER_MESSAGE,
  [errorCodes.ERR_VERSION_RESERVED]: SERVER_MESSAGE,
  [errorCodes.ERROR_HTTP_SEND_NOTIFY]: SERVER_MESSAGE,
};

/** Used if the error code has no message. */
const messageByRequestType: Record<number, Message | ((code?: number) => Message)> = {
  [DomainType.ACCOUNT_CONTROL_GET_CODE]: (code) =>
    isAttemptLimitError(code) ? NO_MESSAGE : 'sendSMSError',
  [DomainType.ACCOUNT_CONTROL_LOGIN]: signInMessage,
  [DomainType.ACCOUNT_UPDATE_AVATAR]: 'updateAvatarError',
  [DomainType.DELETE_LOCK]: 'ERROR_DELETE_LOCK_ERROR',
  [DomainType.SMART_LOCK_LOCAL_UNBIND_LOCK]: 'ERROR_DELETE_LOCK_ERROR',
  [DomainType.LOCAL_MANAGER_GET_OTP_COMPLETE_PWD]: 'ERROR_OPEN_TEMP_PWD_ERROR',
  [DomainType.LOCAL_MANAGER_OPEN_NATIVE_PWD_VIEW]: 'ERROR_OPEN_TEMP_PWD_ERROR',
  [DomainType.LOCAL_MANAGER_BOND_LOCK_INFO]: 'ERROR_SUBMIT_LOCK_BIND_ERROR',
  [DomainType.LOCAL_MANAGER_LOCK_OTP_PWD]: 'ERROR_GEN_TEMP_PWD_ERROR',
  [DomainType.SMART_LOCK_CREATE_OTP_PWD]: 'ERROR_GEN_TEMP_PWD_ERROR',
  [DomainType.LOCAL_MANAGER_GET_OTP_PWD]: 'ERROR_GET_TEMP_PWD_ERROR',
  [DomainType.LOCAL_MANAGER_CLEAR_OTP_PWD]: 'ERROR_CLEAR_TEMP_PWD_ERROR',
  [DomainType.LOCAL_MANAGER_GET_REMOTE_UNLOCK_TASK]: 'ERROR_GET_REMOTE_UNLOCK_RECORD_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_REMOTE_UNLOCK_TASK]: 'ERROR_GET_REMOTE_UNLOCK_RECORD_ERROR',
  [DomainType.LOCAL_MANAGER_OPT_REMOTE_UNLICK_TASK]: 'ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR',
  [DomainType.SMART_LOCK_LOCAL_OPT_REMOTE_UNLOCK_TASK]: 'ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR',
  [DomainType.LOCAL_MANAGER_OPT_CANCELREMOTE_UNLICK_TASK]:
    'ERROR_CANCEL_REMOTE_UNLOCK_REQUEST_ERROR',
  [DomainType.LOCAL_MANAGER_OPT_VIDEO_ANSWER_UNLICK_TASK]: 'ERROR_VIDEO_REMOTE_UNLOCK_JT_ERROR',
  [DomainType.LOCAL_MANAGER_CHECK_REMOTE_UNLOCK_RESULT]: 'ERROR_GET_REMOTE_UNLOCK_RESULT_ERROR',
  [DomainType.SMART_LOCK_LOCAL_CHECK_REMOTE_UNLOCK_RESULT]: 'ERROR_GET_REMOTE_UNLOCK_RESULT_ERROR',
  [DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE]: 'checkAppVersionError',
  [DomainType.USERS_GET_USER_LIST]: 'ERROR_GET_LOCK_USER_LIST_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_LOCK_USER_LIST]: 'ERROR_GET_LOCK_USER_LIST_ERROR',
  [DomainType.USERS_GET_USER_DETAIL]: NO_MESSAGE,
  [DomainType.GET_UNLOCK_RECORD]: 'ERROR_GET_LOCK_UNLOCK_RECORDS_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_UNLOCK_RECORD]: 'ERROR_GET_LOCK_UNLOCK_RECORDS_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_DEVICE_LAST_UNLOCK_RECORD]:
    'ERROR_GET_LOCK_UNLOCK_RECORDS_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_DEVICE_UNLOCK_RECORD_LIST]:
    'ERROR_GET_LOCK_UNLOCK_RECORDS_ERROR',
  [DomainType.SMART_LOCK_LOCAL_GET_DEVICES_LAST_UNLOCK_RECORD]:
    'ERROR_GET_LOCK_UNLOCK_RECORDS_ERROR',
  [DomainType.SET_LOCK_DISPLAY_NAME]: 'ERROR_UPDATE_LOCK_REMARKS_ERROR',
  [DomainType.SMART_LOCK_LOCAL_SET_LOCK_DISPLAY_NAME]: 'ERROR_UPDATE_LOCK_REMARKS_ERROR',
  [DomainType.CHECK_LOCK_VERSION]: 'ERROR_GET_LOCK_VERSION_INFO_ERROR',
  [DomainType.ENABLE_KEY]: 'ERROR_ENABLE_KEY_ERROR',
  [DomainType.DISABLE_KEY]: 'ERROR_DISABLE_KEY_ERROR',
  [DomainType.UNDO_REMOTE_KEY_HANDLE]: 'ERROR_UNDO_REMOTE_ERROR',
  [DomainType.UNDO_REMOTE_LOCK_USER_HANDLE]: 'ERROR_UNDO_REMOTE_ERROR',
  [DomainType.ENABLE_LOCK_USER]: 'ERROR_ENABLE_USER_ERROR',
  [DomainType.DISABLE_LOCK_USER]: 'ERROR_DISABLE_USER_ERROR',
  [DomainType.ACCOUNT_UPDATE_LOCK_USER_AVATAR]: 'ERROR_LOCK_USER_INFO_UPDATE_ERROR',
  [DomainType.SET_LOCK_USER_DISPLAY_NAME]: 'ERROR_LOCK_USER_INFO_UPDATE_ERROR',
  [DomainType.SET_USER_NICKNAME]: 'updateNickNameError',
  [DomainType.GET_MY_MESSAGE_LIST]: 'ERROR_GET_MESSAGE_LIST_ERROR',
  [DomainType.SET_REMOTE_QUICK_UNLOCK]: 'ERROR_UPDATE_PHONE_QUICK_UNLOCK_ERROR',
  [DomainType.LOCAL_MANAGER_OPEN_SMS]: 'ERROR_CURRENT_DEVICE_NOT_SUPPORT_SMS',
  [DomainType.LOCAL_MANAGER_FEEDBACK]: 'feedBackError',
  [DomainType.SMART_LOCK_LOCAL_ADD_LOCK_USER]: 'ERROR_ADD_LOCK_USER_ERROR',
  [DomainType.GENERAL_LOCK_LOCAL_REMOTE_ADD_USER_PHONE_NUMBER]: lockTaskMessage,
  [DomainType.GENERAL_LOCK_LOCAL_REMOTE_DELETE_USER_PHONE_NUMBER]: lockTaskMessage,
  [DomainType.GENERAL_LOCK_LOCAL_REMOTE_OPERATE_USER_PASSWORD]: lockTaskMessage,
  [DomainType.GENERAL_LOCK_LOCAL_UPDATE_LOCK_LOCAL_USER_NAME]: 'ERROR_LOCK_USER_INFO_UPDATE_ERROR',
  [DomainType.SANITIZER_LOCAL_ADD_USER]: 'optError',
  [DomainType.PAY_CONTROL_GET_RENEWABLE_MERCHS]: 'optError',
  [DomainType.PAY_CONTROL_PRE_CREATE_BUY_ORDER]: (code) =>
    code === errorCodes.ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION
      ? NO_MESSAGE
      : 'optError',
  [DomainType.PAY_CONTROL_PRE_CREATE_UPGRADE_ORDER]: 'optError',
  [DomainType.PAY_CONTROL_CREATE_ORDER]: 'optError',
  [DomainType.PAY_CONTROL_PAY_ORDER_AGAIN]: 'optError',
  [DomainType.PAY_CONTROL_TO_NATIVE_PAY_PAGE]: 'optError',
};

/** Polling in the background should not show timeouts. */
function timeoutMessage(requestType: number): Message {
  const isPolling = requestType === DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK;
  return isPolling ? NO_MESSAGE : 'netTimeout';
}

function signInMessage(code?: number): Message {
  if (code === errorCodes.ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE) {
    return 'smsError';
  }
  return isAttemptLimitError(code) ? NO_MESSAGE : 'loginError';
}

/**
 * The cloud rejects a change if the lock has not applied the previous one yet. The screen itself shows this
 * error.
 */
function lockTaskMessage(code?: number): Message {
  return code === errorCodes.ERR_HTTP_SERVER_DATA_EXIST ? NO_MESSAGE : 'optError';
}

/** The sign-in screen itself shows the remaining attempts, or how long the account is blocked. */
function isAttemptLimitError(code?: number): boolean {
  return (
    code === errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT ||
    code === errorCodes.ERR_HTTP_SERVER_LOGIN_FAIL_LOCK
  );
}

class ErrorMessageFactory {
  _create(requestType: number, code?: number, serverMessage?: string): string {
    Log('ErrorMessageFactory code -> ', code);
    Log('ErrorMessageFactory requestType -> ', requestType);
    const codeMessage = code === undefined ? undefined : messageByCode[code];
    const requestMessage = messageByRequestType[requestType];
    const message =
      (typeof codeMessage === 'function' ? codeMessage(requestType) : codeMessage) ??
      (typeof requestMessage === 'function' ? requestMessage(code) : requestMessage) ??
      NO_MESSAGE;
    if (message === NO_MESSAGE) {
      return '';
    }
    if (message === PHONE_NOT_AUTHORIZED) {
      return strings('common.bleUnlockNoKeyTip');
    }
    if (message === DEVICE_REMOVED) {
      // Despite its key, this text is for all screens: "Device does not exist".
      return strings('customThemeInfoPage.themeDeviceNotExistTitle');
    }
    return message === SERVER_MESSAGE ? (serverMessage ?? '') : strings(`errorMessage.${message}`);
  }
}

export const errorMessageFactoryInstance = new ErrorMessageFactory();
