import { errorCodes } from '../constants/errorCodes';

/**
 * Codes of expected errors, which the app doesn't report when sign-in fails. Some codes only occur in other
 * operations, for which `filterException` uses them.
 */
export const expectedSignInCodes: ReadonlySet<unknown> = new Set([
  errorCodes.SOCKET_TIMEOUT_ERROR,
  errorCodes.SOCKET_ERROR,
  errorCodes.ERROR_HTTP_400,
  errorCodes.ERROR_HTTP_405,
  errorCodes.ERROR_BLE_WRITE,
  errorCodes.ERROR_BLE_ERROR,
  errorCodes.PHONE_NOT_SUPPORT_KEY_STORE,
  errorCodes.INIT_ECC_KEY_PAIR_ERROR,
  errorCodes.ERROR_HTTP_SEND_CODE_ERROR_OFTEN,
  errorCodes.ERROR_HTTP_LOGIN_CODE_ERROR,
  errorCodes.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED,
  errorCodes.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED,
  errorCodes.ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR,
  errorCodes.ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED,
  errorCodes.ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER,
  errorCodes.ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE,
  errorCodes.ERROR_TYPE_SMS_BIND_PHONE_ALREADY,
  errorCodes.ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP,
  errorCodes.ERR_VERSION_RESERVED,
  errorCodes.ERROR_HTTP_SEND_NOTIFY,
  errorCodes.DA_ERROR_CLOUD_CODE_INVALID,
  errorCodes.DA_ERROR_CLOUD_CODE_EXPIRED,
  errorCodes.ERROR_NET_CONFIG_PWD_ERROR,
  errorCodes.DAO_ERROR,
  errorCodes.ERROR_HTTP_AUTH_EXPIRE,
]);
