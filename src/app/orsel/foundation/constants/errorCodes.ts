import { settings } from '../settings';

/**
 * All error codes that the app distinguishes. Don't change them: the clouds and native modules report the
 * same codes.
 */
export const errorCodes = {
  // HTTP statuses
  ERROR_HTTP_400: 400,
  ERROR_HTTP_404: 404,
  ERROR_HTTP_405: 405,
  ERROR_HTTP_500: 500,
  ERROR_HTTP_502: 502,
  ERROR_HTTP_503: 503,

  // Detected by the app
  SOCKET_TIMEOUT_ERROR: 72001,
  /** No network, or no valid response. */
  SOCKET_ERROR: 72002,
  /** A local database operation failed. */
  DAO_ERROR: 72003,
  /** A native BLE, lock or key store operation failed without its own error code. */
  ERROR_BLE_ERROR: 72004,
  /** The key service (QEV) could not be opened. For its other errors, see `ERROR_QEV_ERROR`. */
  QEV_ERROR: 72005,
  /** A key service operation failed without its own error code. */
  ERROR_QEV_ERROR: 72006,
  /** The picture is too large for a lock theme. */
  ERROR_THEME_SIZE_OVER_LIMIT: 72007,
  /** A firmware download failed or its hash did not match. */
  ERROR_DOWNLOAD_FILE_HASH_FAILED: 72008,

  // Reported by the native modules. DA_ERROR: an error of the key service (QEV). CNT: "can't".
  PHONE_NOT_SUPPORT_KEY_STORE: 71001,
  /** The phone's key pair is lost or unusable. */
  INIT_ECC_KEY_PAIR_ERROR: 71002,
  ERROR_BLE_WRITE: 71003,
  DA_ERROR_CLOUD_REQ_TIMEOUT: 71004,
  DA_ERROR_CLOUD_CNT_RESOLVE_HOST: 71005,
  DA_ERROR_CLOUD_CNT_CONNECT_HOST: 71006,
  DA_ERROR_CURL_REQ_FAILD: 71007,
  /** SMS code invalid. */
  DA_ERROR_CLOUD_CODE_INVALID: 71008,
  /** SMS code expired. */
  DA_ERROR_CLOUD_CODE_EXPIRED: 71009,
  /** The key service refused the request, for example because the session has expired. */
  DA_ERROR_CLOUD_REQ_FAILED: 71010,
  /** The lock's certificate has an untrusted issuer. */
  ERR_VKM_CERT_ISSUER_VERIFY_FAILED: 71011,
  /** The manufacturer's signature of the lock's key is invalid. */
  ERR_VERIFY_VKM_SIGN_FAIL: 71012,
  /** The server's signature is invalid. */
  ERR_VERIFY_SERVER_SIGN_FAIL: 71013,

  // Reported by the clouds
  /** The remote-unlock request has ended. `closeReason` in the response says how. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: 4107,
  /** Another user has already answered the remote-unlock request. */
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED: 4111,
  ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT: 4113,
  /** The user has no access to the device, or no longer has it. */
  ERROR_HTTP_USER_NOT_AUTH: 8008,
  /** Another user is already viewing the door. */
  ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK: 12014,
  /** The cloud doesn't know the sanitizer that the user wants to add. */
  ERR_SANITIZER_NOT_REGISTERED: 4,
  // The numbers of these codes depend on the deployment.
  ...settings.resultCodes,
} as const;
