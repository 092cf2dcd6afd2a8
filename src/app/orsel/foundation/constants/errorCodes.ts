import { settings } from '../settings';

/**
 * The number of every failure that the app tells apart. The clouds and the native modules report
 * these very numbers, so a number in use never changes.
 */
export const errorCodes = {
  // HTTP statuses
  ERROR_HTTP_400: 400,
  ERROR_HTTP_404: 404,
  ERROR_HTTP_405: 405,
  ERROR_HTTP_500: 500,
  ERROR_HTTP_502: 502,
  ERROR_HTTP_503: 503,

  // Found by the app itself
  /** A REST call timed out. */
  SOCKET_TIMEOUT_ERROR: 72001,
  /** No network. */
  SOCKET_ERROR: 72002,
  /** A local database operation failed. */
  DAO_ERROR: 72003,
  /** A native BLE, lock-channel or key-store operation failed without a code of its own. */
  ERROR_BLE_ERROR: 72004,
  /** The key-protection service could not be opened. */
  QEV_ERROR: 72005,
  /** A key-service operation failed without a code of its own. */
  ERROR_QEV_ERROR: 72006,
  /** The picture stays too large for a lock theme. */
  ERROR_THEME_SIZE_OVER_LIMIT: 72007,
  /** A firmware download failed or its hash did not match. */
  ERROR_DOWNLOAD_FILE_HASH_FAILED: 72008,

  // Reported by the native modules and the key service
  /** The phone has no secure key store. */
  PHONE_NOT_SUPPORT_KEY_STORE: 71001,
  /** The phone's key pair is lost or unusable. */
  INIT_ECC_KEY_PAIR_ERROR: 71002,
  /** A BLE write failed. */
  ERROR_BLE_WRITE: 71003,
  /** Key service: request timed out. */
  DA_ERROR_CLOUD_REQ_TIMEOUT: 71004,
  /** Key service: host name not resolved. */
  DA_ERROR_CLOUD_CNT_RESOLVE_HOST: 71005,
  /** Key service: not reachable. */
  DA_ERROR_CLOUD_CNT_CONNECT_HOST: 71006,
  /** Key service: HTTP request failed. */
  DA_ERROR_CURL_REQ_FAILD: 71007,
  /** Key service: verification code invalid. */
  DA_ERROR_CLOUD_CODE_INVALID: 71008,
  /** Key service: verification code expired. */
  DA_ERROR_CLOUD_CODE_EXPIRED: 71009,
  /** Key service: request failed. */
  DA_ERROR_CLOUD_REQ_FAILED: 71010,
  /** The lock certificate's issuer does not verify. */
  ERR_VKM_CERT_ISSUER_VERIFY_FAILED: 71011,
  /** The lock's signature does not verify. */
  ERR_VERIFY_VKM_SIGN_FAIL: 71012,
  /** The server's signature does not verify. */
  ERR_VERIFY_SERVER_SIGN_FAIL: 71013,

  // Reported by the clouds and by a lock's access point
  /** Remote-unlock request already closed. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: 4107,
  /** Remote-unlock request answered by another user. */
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED: 4111,
  /** Remote-unlock request timed out. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT: 4113,
  /** The device is not, or no longer, the user's. */
  ERROR_HTTP_USER_NOT_AUTH: 8008,
  /** The door is already watched by another user. */
  ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK: 12014,
  /** The sanitizer to bind is unknown to the cloud. */
  ERR_SANITIZER_NOT_REGISTERED: 4,
  ...settings.resultCodes,
} as const;
