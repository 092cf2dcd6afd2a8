import type { AppInfo } from '@orsel/foundation/session/Config';
import {
  createCallBuilders,
  id,
  list,
  type Maybe,
  nullable,
  number,
  optional,
  shape,
  text,
} from './call';
import { D1ApiPath as path } from './D1ApiPath';
import type {
  D1LastUnlockRecord,
  D1LockAuth,
  D1LockRow,
  D1RemoteUnlockOutcome,
  D1RemoteUnlockTask,
  D1UnlockRecord,
  D1WarningRecord,
  DeviceUser,
  KeyServiceUserKey,
  ProductGuide,
} from './responses/d1';

// Envelope B: responses have the format {code, desc, data}.
const { get, post } = createCallBuilders({ envelope: 'B', sessionHeader: 'sid' });

const page = { lockSn: text, pageIndex: number, pageSize: number };
const phoneReport = {
  mobileModel: text,
  systemVersion: text,
  registrationId: text,
  appVersion: text,
};

/** Calls to the D1 locks' back end, which also has the user keys, the device list and the catalogue. */
export const d1Calls = {
  // Sign-in and user keys
  /** Resolves to a ticket with which the phone imports the user's key. */
  AUTHENTICATE_GET_USER_TICKET: post(
    path.API_USER_GET_QEV_TICKET,
    { type: number },
    { response: shape<string>() },
  ),
  /** `data` is empty if the account has no key yet. */
  AUTHENTICATE_GET_USER_KEY: post(
    path.API_USER_GET_KEY_INFO,
    { phoneNumber: text, countryCode: text },
    { response: shape<Maybe<KeyServiceUserKey>>() },
  ),
  /** Creates a key for a user who doesn't have the app yet, so that the user can receive permissions. */
  AUTHENTICATE_AGENT_CREATE_USER_KEY: post(
    path.API_USER_AGENT_CREATE_USER_KEY,
    { phoneNumber: text, countryCode: text, chkval: text },
    { response: shape<KeyServiceUserKey>(), noRetry: true },
  ),
  /** Reports that the phone has imported the key that the cloud had created. */
  AUTHENTICATE_UPDATE_RESTORE_KEY_MODE: get(path.API_UPDATE_RESTORE_KEY_MODE, {}),

  // Device list and catalogue
  /**
   * Devices of all kinds, not only D1 locks. `keyIds` comes from `getKeyIds`. The response has no type,
   * because `readDeviceRow` validates each row.
   */
  GET_LOCK_CARD_LIST: post(path.API_GET_CARD_DEVICE_LIST, { keyIds: text }),
  GET_APP_INFO: get(path.API_GET_APP_INFO, {}, { response: shape<AppInfo>(), session: 'none' }),
  GET_APP_PRODUCTS_INFO: get(
    path.API_GET_APP_PRODUCTS_INFO,
    {},
    { response: shape<Maybe<ProductGuide[]>>() },
  ),

  // Wi-Fi setup of a lock
  GET_CONFIG_NET_TASK_ID: get(
    path.API_GET_NET_CONFIG_TASKID,
    {},
    { response: shape<string>(), noRetry: true },
  ),
  /** Resolves to a `NET_CONFIG_STATUS`. */
  CHECK_CONFIG_NET_STATUS: post(
    path.API_CHECK_NET_CONFIG_STATUS,
    { setNetworkTaskId: text },
    { response: shape<number>(), polled: true },
  ),
  /** Saves the lock's keys, which `D1LockAuth` explains. */
  SAVE_LOCK_KEY_INFO: post(
    path.HTTP_LOCK_SAVE_KEY_INFO,
    {
      lockSn: text,
      remoteUnlockKeyLabel: text,
      remoteUnlockPubKey: text,
      totp: text,
      aesCiphertext: text,
      sign: text,
    },
    { noRetry: true },
  ),
  /** Gives the user `toUid` access to a lock. */
  SAVE_LOCK_USER_AUTH_INFO: post(
    path.HTTP_LOCK_SAVE_AUTH_INFO,
    {
      lockSn: text,
      remoteUnlockKeyLabel: text,
      toUid: id,
      licToken: text,
      totp: text,
      role: number,
      sign: text,
    },
    { noRetry: true },
  ),

  // D1 locks
  GET_LOCK_LIST: get(path.API_LOCK_GET_LIST, {}, { response: shape<Maybe<D1LockRow[]>>() }),
  GET_LOCK_AUTH_INFO: post(
    path.HTTP_LOCK_GET_AUTH_INFO,
    { lockSn: text },
    { response: shape<D1LockAuth>() },
  ),
  SET_LOCK_NICKNAME: post(path.HTTP_LOCK_SET_LOCK_NAME, { lockSn: text, nickname: text }),
  /** Removes the user `uid` from the lock. An empty `uid` removes the lock from the account. */
  UNBIND_LOCK: post(path.HTTP_LOCK_UNBIND_LOCK, { lockSn: text, uid: id }, { noRetry: true }),
  GET_LOCK_USER_LIST: post(
    path.HTTP_LOCK_GET_LOCK_USER_LIST,
    { lockSn: text },
    { response: list<DeviceUser>('phoneNumber', 'nickname', 'userAvatar') },
  ),

  // Remote unlocking
  GET_REMOTE_UNLOCK_TASK: post(
    path.HTTP_LOCK_GET_REMOTE_TASK,
    { lockSn: text },
    { response: shape<Maybe<D1RemoteUnlockTask>>() },
  ),
  /**
   * The user's answer to a visitor. `openStatus`: a `D1_REMOTE_UNLOCK_TASK_OPEN_STATUS`. `data` is null if
   * the user only accepts the video call.
   */
  OPT_REMOTE_UNLOCK_TASK: post(
    path.HTTP_LOCK_REMOTE_UNLOCK_DEAL,
    { tid: text, data: nullable(text), openStatus: number },
    { noRetry: true },
  ),
  CHECK_REMOTE_TASK_RESULT: post(
    path.HTTP_LOCK_GET_REMOTE_UNLOCK_STATUS,
    { tid: text },
    { response: shape<Maybe<D1RemoteUnlockOutcome>>(), polled: true },
  ),

  // Records. The first page is 0.
  GET_LOCK_UNLOCK_RECORD: post(path.HTTP_LOCK_GET_UNLOCK_RECORD, page, {
    response: list<D1UnlockRecord>('displayName', 'portrait', 'imageUrl'),
    polled: true,
  }),
  /** `lockSns`: serial numbers, separated by commas. The response is keyed by serial number. */
  GET_LOCK_LAST_UNLOCK_RECORD: post(
    path.HTTP_LOCK_GET_LOCK_LAST_UNLOCK_RECORD,
    { lockSns: text },
    { response: shape<Maybe<Record<string, D1LastUnlockRecord>>>() },
  ),
  GET_LOCK_WARNING_RECORD: post(path.HTTP_LOCK_GET_WARNING_RECORD, page, {
    response: list<D1WarningRecord>('alartUrl'),
    polled: true,
  }),

  // Reports
  APP_FEEDBACK: post(
    path.API_USER_FEEDBACK,
    {
      phoneNumber: text,
      email: optional(text),
      logUrl: optional(text),
      content: text,
      platform: number,
      ...phoneReport,
    },
    { session: 'optional', noRetry: true },
  ),
  USER_KEY_USAGE_INFO: post(path.API_USER_KEY_USAGE_INFO, {
    connectType: number,
    keyId: text,
    platform: number,
    ...phoneReport,
    lastUsedKeyTime: number,
  }),
};
