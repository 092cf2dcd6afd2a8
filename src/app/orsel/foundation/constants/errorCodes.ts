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
  /** Failed sign-in warning; data {failCount}: attempts left. */
  ERR_HTTP_SERVER_LOGIN_FAIL_ALERT: 70001,
  /** Sign-in locked; data {timestamp}: end of the lock in ms. */
  ERR_HTTP_SERVER_LOGIN_FAIL_LOCK: 70002,
  /** Server system error. */
  ERROR_SYSTEM_ERROR: 70003,
  /** Server system error. */
  ERROR_SYSTEM_ERROR2: 70004,
  /** Session expired or account signed in elsewhere. */
  ERROR_HTTP_AUTH_EXPIRE: 70005,
  /** Verification codes asked for too often. */
  ERROR_HTTP_SEND_CODE_ERROR_OFTEN: 70006,
  /** Captcha rejected. */
  ERROR_HTTP_CAPTCHA_VERIFY_FAIL: 70007,
  /** The server failed to send the SMS. */
  ERROR_HTTP_SEND_CODE_ERROR_SERVER: 70008,
  /** Time stamp rejected: the phone's clock is wrong. */
  ERROR_HTTP_SEND_CODE_ERROR_TIMESTAMP: 70009,
  /** Wrong sign-in code. */
  ERROR_HTTP_LOGIN_CODE_ERROR: 70010,
  /** Wrong code when changing the phone number. */
  ERROR_HTTP_CHANGE_PHONE_NUMBER_VERIFY_CODE_ERROR: 70011,
  /** The new phone number is already registered. */
  ERROR_HTTP_CHANGE_PHONE_NUMBER_REGISTERED: 70012,
  /** Remote-unlock request already closed. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED: 4107,
  /** Remote-unlock request answered by another user. */
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED: 4111,
  /** Remote unlock refused for a wrong password. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK: 70013,
  /** Remote-unlock request timed out. */
  ERROR_HTTP_REMOTE_UNLOCK_TASK_TIMEOUT: 4113,
  /** D1 lock: processing the remote-unlock answer timed out. */
  ERROR_HTTP_REMOTE_UNLOCK_PROCESS_TIMEOUT: 70014,
  /** D1 lock: remote-unlock request already answered. */
  ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1: 70015,
  /** Account deletion refused while devices are bound. */
  ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES: 70016,
  /** Daily feedback limit reached. */
  ERROR_HTTP_FEEDBACK_MAX_COUNT: 70017,
  /** A notice from the server, shown as it comes. */
  ERROR_HTTP_SEND_NOTIFY: 70018,
  /** The phone number to bind is not registered. */
  ERROR_HTTP_SMS_BIND_PHONE_NOT_REGISTER: 70019,
  /** Binding code expired. */
  ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE: 70020,
  /** Phone number already bound to the lock. */
  ERROR_TYPE_SMS_BIND_PHONE_ALREADY: 70021,
  /** The lock is still processing a task. */
  ERROR_HTTP_NOTI_NOT_EXIST: 70022,
  /** The device is not, or no longer, the user's. */
  ERROR_HTTP_USER_NOT_AUTH: 8008,
  /** Wrong Wi-Fi password, reported by a lock's access point. */
  ERROR_NET_CONFIG_PWD_ERROR: 70023,
  /** Too many untreated lock notifications. */
  ERR_UNTREATED_LOCK_NOTI_COUNT: 70024,
  /** Version refusal. */
  ERR_VERSION_MORE_THAN_604: 70025,
  /** Version refusal. */
  ERR_VERSION_RESERVED: 70026,
  /** Already exists: device bound, task pending, user added. */
  ERR_HTTP_SERVER_DATA_EXIST: 70027,
  /** Device offline. */
  ERR_HTTP_SERVER_DEVICE_OFFLINE: 70028,
  /** The door is already watched by another user. */
  ERR_HTTP_SERVER_DEVICE_HAS_LOOK_TASK: 12014,
  /** The video service has run out. */
  ERR_HTTP_SERVER_DEVICE_TIMELEFT_INADEQUATE: 70029,
  /** Video link with the lock timed out. */
  ERR_HTTP_SERVER_LOOK_OUTSIDE_TIMEOUT: 70030,
  /** The lock does not support custom themes. */
  ERR_HTTP_SERVER_DEVICE_NOT_SUPPORT_CUSTOM_THEME: 70031,
  /** The theme does not exist. */
  ERR_HTTP_SERVER_DEVICE_THEME_NOT_EXIST: 70032,
  /** The lock holds its maximum of themes. */
  ERR_HTTP_SERVER_DEVICE_THEME_COUNT_LIMIT: 70033,
  /** The theme operation has already reached the lock. */
  ERR_HTTP_SERVER_DEVICE_THEME_HAD_SYNCED: 70034,
  /** The theme operation has not reached the lock yet. */
  ERR_HTTP_SERVER_DEVICE_THEME_NOT_SYNCED: 70035,
  /** No permission for the device operation. */
  ERR_HTTP_SERVER_DEVICE_USER_PERMISSION_DENIED: 70036,
  /** The purchase would pass the longest allowed service duration. */
  ERR_HTTP_SERVER_PAYMENT_SELECT_MERCH_OVER_MAX_DURACTION: 70037,
  /** The sanitizer to bind is unknown to the cloud. */
  ERR_SANITIZER_NOT_REGISTERED: 4,
  /** Device not activated. */
  ERR_DEVICE_NOT_ACTIVATED: 70038,
  /** The device's authorisation is missing or expired. */
  ERR_NOT_EXIST_LICENSE_EXPIRE: 70039,
} as const;
