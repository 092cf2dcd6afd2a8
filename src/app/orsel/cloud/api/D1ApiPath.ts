/**
 * Paths of the D1 locks' back end, of the device catalogue, and of a D1 lock on its hotspot. Most sign-in
 * paths are unused, because the app signs in on the main back end.
 */
export const D1ApiPath = {
  API_USER_GET_SMS_CODE: '/app/login/sms/code',
  API_USER_SMS_CODE_LOGIN: '/app/login/sms/login',
  API_USER_GET_USER_KEY_LABEL: '/app/token/userCredentials',
  API_USER_GET_QEV_TICKET: '/app/token/ticket',
  API_USER_GET_LOGIN_CODE: '/app/login/rand/code',
  API_USER_LOGIN_CODE_LOGIN: '/app/login/rand/login',
  API_USER_SAVE_KEY_INFO: '/app/user/saveKey',
  API_USER_GET_KEY_INFO: '/app/user/key',
  API_UPDATE_RESTORE_KEY_MODE: '/app/user/setAgentCodeRestoreKey',
  API_USER_CHECK_APP_NEW_VERSION: '/app/version/get',
  API_GET_NET_CONFIG_TASKID: '/app/network/setTask',
  API_CHECK_NET_CONFIG_STATUS: '/app/network/get',
  API_USER_AGENT_CREATE_USER_KEY: '/app/user/agentCreateUserKey',
  API_USER_FEEDBACK: '/app/problem/feedback',
  API_USER_KEY_USAGE_INFO: '/app/user/collectKeyUsageInformation',
  API_LOCK_GET_LIST: '/app/lock/list',
  HTTP_LOCK_SET_LOCK_NAME: '/app/lock/updateName',
  HTTP_LOCK_SAVE_KEY_INFO: '/app/lock/saveKey',
  HTTP_LOCK_SAVE_AUTH_INFO: '/app/auth/save',
  HTTP_LOCK_GET_AUTH_INFO: '/app/auth/detail',
  HTTP_LOCK_GET_REMOTE_TASK: '/app/remoteUnlock/task',
  HTTP_LOCK_REMOTE_UNLOCK_DEAL: '/app/remoteUnlock/taskReq',
  HTTP_LOCK_GET_REMOTE_UNLOCK_STATUS: '/app/remoteUnlock/status',
  HTTP_LOCK_GET_UNLOCK_RECORD: '/app/lock/unlockList',
  HTTP_LOCK_UNBIND_LOCK: '/app/lock/unbind',
  HTTP_LOCK_GET_LOCK_USER_LIST: '/app/lock/master/lockBindList',
  HTTP_LOCK_GET_LOCK_LAST_UNLOCK_RECORD: '/app/lock/listUnlockRecord',
  HTTP_LOCK_GET_WARNING_RECORD: '/app/lock/alarmList',
  API_CONFIG_NET_START: '/start',
  API_CONFIG_NET_GET_WIFI_LIST: '/getWifiList',
  API_CONFIG_NET_SET_KEY_INFO: '/setKeyInfo',
  API_CONFIG_NET_SET_NET_INFO: '/setNetInfo',
  API_CONFIG_NET_END: '/end',
  API_GET_APP_INFO: '/app/app_v2/info',
  API_GET_APP_PRODUCTS_INFO: '/app/app_v2/products',
  API_GET_LOCK_CARD_LIST: '/app/lock_v2/list', // not used
  API_GET_CARD_DEVICE_LIST: '/app/device/list', // used by the call GET_LOCK_CARD_LIST
} as const;
