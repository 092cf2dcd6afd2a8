import {
  createCallBuilders,
  fromWebPage,
  list,
  type Maybe,
  number,
  optional,
  shape,
  text,
  withDefault,
} from './call';
import { OrselApiPath as path } from './OrselApiPath';
import type {
  LockCert,
  LockHomeDetail,
  LockRow,
  LockUserDetail,
  LockUserRow,
  LockVersion,
  RemoteUnlockOutcome,
  RemoteUnlockTask,
  UnlockRecord,
} from './responses/locks';

// Envelope A: responses have the format {resultCode, msg, data}.
const { get, post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

/** The cloud has two IDs for each lock, `devId` and `deviceId`. Copy both from the lock's card. */
const lock = { devId: text, lockSn: text, deviceId: text };

/** Locks, their users and keys, and remote unlocking, on the main back end. */
export const orselLockCalls = {
  // Locks
  GET_LOCK_LIST: get(
    path.API_GET_LOCK_LIST,
    { keyIds: text },
    { response: shape<Maybe<LockRow[]>>() },
  ),
  GET_LOCK_HOME_DETAIL: get(
    path.API_GET_LOCK_HOME_DETAIL,
    { ...lock, keyId: text },
    { response: shape<Maybe<LockHomeDetail>>() },
  ),
  /**
   * Adds a lock to the account after the lock has accepted the phone's key. The name of the path is
   * misleading.
   */
  BOND_SUBMIT_LOCK_INFO: post(
    path.API_LOCK_OFFLINE_LONG_TIME,
    { lockSn: text, keyId: text },
    { noRetry: true },
  ),
  SET_LOCK_DISPLAY_NAME: post(path.API_SET_LOCK_DISPLAY_NAME, { ...lock, displayName: text }),
  DELETE_LOCK: get(path.API_DELETE_LOCK, lock, { noRetry: true }),
  CHECK_LOCK_VERSION: get(path.API_CHECK_LOCK_VERSION, lock, {
    response: shape<Maybe<LockVersion>>(),
  }),
  GET_LOCK_CERT: get(
    path.API_GET_LOCk_CERT,
    { lockSn: text, deviceId: optional(text), devId: optional(text) },
    { response: shape<LockCert>() },
  ),
  GET_UNLOCK_RECORD: get(
    path.API_USER_UNLOCK_RECORD_URL,
    { ...lock, page: number, pageSize: number, keyIds: text },
    { response: list<UnlockRecord>('keyDisplayName', 'portrait'), polled: true },
  ),

  // Lock users and keys. `data` is the command for the lock: encrypted in calls that end in _J2R, signed in
  // the others. UNDO cancels a change that the lock hasn't applied yet.
  GET_USER_LIST: get(
    path.API_LOCK_USERS,
    { lockSn: text, keyIds: text, devId: optional(text), deviceId: optional(text) },
    {
      response: list<LockUserRow>(
        'userName',
        'displayName',
        'phoneNumber',
        'portrait',
        'modNickname',
      ),
    },
  ),
  /** `lockId`: the lock's serial number. */
  GET_USER_DETAIL: get(
    path.API_LOCK_USER_KEY_LIST,
    { devId: text, lockId: text, deviceId: text, name: text },
    { response: shape<Maybe<LockUserDetail>>() },
  ),
  SET_LOCK_USER_DISPLAY_NAME: post(path.API_SET_LOCK_USER_DISPLAY_NAME, {
    ...lock,
    lockUserName: text,
    displayName: text,
  }),
  UPDATE_LOCK_USER_AVATAR: post(path.API_UPDATE_LOCK_USER_AVATAR, {
    ...lock,
    lockUserName: text,
    avatarUrl: text,
  }),
  ENABLE_KEY: post(path.API_ENABLE_KEY, { data: text, sign: text }, { noRetry: true }),
  DISABLE_KEY: post(path.API_DISABLE_KEY, { data: text, sign: text }, { noRetry: true }),
  ENABLE_KEY_J2R: post(
    path.API_ENABLE_KEY_J2R,
    { data: text, lockSn: text, keySn: text },
    { noRetry: true },
  ),
  DISABLE_KEY_J2R: post(
    path.API_DISABLE_KEY_J2R,
    { data: text, lockSn: text, keySn: text },
    { noRetry: true },
  ),
  UNDO_REMOTE_KEY_HANDLE: post(
    path.API_UNDO_REMOTE_KEY_HANDLE,
    { ...lock, keySn: text },
    { noRetry: true },
  ),
  ENABLE_LOCK_USER: post(path.API_ENABLE_LOCK_USER, { data: text, sign: text }, { noRetry: true }),
  DISABLE_LOCK_USER: post(
    path.API_DISABLE_LOCK_USER,
    { data: text, sign: text },
    { noRetry: true },
  ),
  ENABLE_LOCK_USER_J2R: post(
    path.API_ENABLE_LOCK_USER_J2R,
    { data: text, lockSn: text, lockUserName: text },
    { noRetry: true },
  ),
  DISABLE_LOCK_USER_J2R: post(
    path.API_DISABLE_LOCK_USER_J2R,
    { data: text, lockSn: text, lockUserName: text },
    { noRetry: true },
  ),
  UNDO_REMOTE_LOCK_USER_HANDLE: post(
    path.API_UNDO_REMOTE_LOCK_USER_HANDLE,
    { ...lock, userName: text },
    { noRetry: true },
  ),

  // Remote unlocking
  GET_REMOTE_UNLOCK_TASK: get(
    path.API_CHECK_REMOTE_TASK_VALID,
    {},
    { response: list<RemoteUnlockTask>('caller', 'deviceId', 'displayName', 'imageUrl') },
  ),
  /** Opens the door for a visitor. */
  OPT_REMOTE_UNLOCK_TASK: post(
    path.API_REMOTE_UNLOCK_BY_MOBILE_URL,
    { tid: text, keySn: text, sign: text, data: text },
    { noRetry: true },
  ),
  /** Refuses a visitor's request. */
  OPT_CANCEL_REMOTE_UNLOCK_TASK: post(
    path.API_REMOTE_UNLOCK_BY_MOBILE_URL,
    { tid: text, keySn: text, data: text },
    { noRetry: true },
  ),
  /**
   * Answers a visitor's request, for VKM and General locks. `openStatus`: a `REMOTE_UNLOCK_TASK_OPEN_STATUS`.
   */
  OPT_REMOTE_UNLOCK_TASK_VKM: post(
    path.API_REMOTE_UNLOCK_BY_MOBILE_URL_J2R,
    {
      tid: text,
      keySn: text,
      sign: text,
      data: text,
      result: number,
      openStatus: withDefault(number, 0),
    },
    { noRetry: true },
  ),
  /** OPT_REMOTE_UNLOCK_TASK_VKM with the fields from a web page. */
  OPT_REMOTE_UNLOCK_TASK_VKM_BY_PARAMS: post(
    path.API_REMOTE_UNLOCK_BY_MOBILE_URL_J2R,
    fromWebPage,
    { noRetry: true },
  ),
  CHECK_REMOTE_TASK_RESULT: get(
    path.API_LOCK_TASK_CHECK_TIME_OUT,
    { tid: text },
    { response: shape<Maybe<RemoteUnlockOutcome>>(), polled: true },
  ),
};
