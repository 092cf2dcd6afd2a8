import type { UploadToken } from '@platform/objectStorage.types';
import {
  createCallBuilders,
  fromWebPage,
  id,
  json,
  list,
  type Maybe,
  number,
  optional,
  shape,
  text,
} from './call';
import { GeneralLockApiPath as path } from './GeneralLockApiPath';
import type {
  CaptureRecordRow,
  GeneralLockAuth,
  GeneralLockStatus,
  LookOutsideStatus,
  OperateRecordRow,
  ParamsConfig,
  PendingUserChange,
  RemoteSetting,
  UnlockPeriod,
  UploadedVoice,
  VoiceMessage,
  WarningRecordRow,
} from './responses/generalLock';
import type { LockVersion } from './responses/locks';

// Envelope A: responses have the format {resultCode, msg, data}.
const { get, post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

const device = { deviceId: text };
const page = { ...device, pageIndex: number, pageSize: number };
// `moc` counts the signed operations on the lock. `mop` is the kind of operation.
const operation = { ...device, lockSn: text, moc: id, mop: number };
// `v` 2 = the lock passwords in the request are encrypted with SM2.
const passwordVersion = { v: optional(number) };
// `toId`: the user's name in hexadecimal, or the ID of the key. `keyCpt`: the hash of the lock password,
// encrypted for the lock.
const userOrKeyOperation = { ...operation, toId: text, keyCpt: text, sign: text };

/** General locks. Themes are in `themeCalls`. */
export const generalLockCalls = {
  // Binding and permissions
  GENERAL_LOCK_GET_AUTH_DETAIL: post(path.API_POST_GENERAL_LOCK_AUTH_DETAIL, device, {
    response: shape<GeneralLockAuth>(),
  }),
  /**
   * `tid` and `code` are from the QR code that the lock shows. `mac` authenticates `data`, which the cloud
   * passes on to the lock. `aesCiphertext` is the secret that the lock shares with the user, encrypted with
   * the user's public key.
   */
  GENERAL_LOCK_SUBMIT_BIND_INFO: post(path.API_POST_GENERAL_LOCK_SUBMIT_BIND_INFO, {
    tid: text,
    ...device,
    code: text,
    data: text,
    mac: text,
    chkval: text,
    aesCiphertext: text,
    sign: text,
    isSendSms: number,
  }),
  /** `status` 1 = bound. */
  GENERAL_LOCK_GET_BIND_STATUS: get(path.API_POST_GENERAL_LOCK_GET_BIND_STATUS, device, {
    response: shape<Maybe<{ status: number }>>(),
    polled: true,
  }),
  GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE: post(
    path.API_POST_GENERAL_LOCK_GET_USER_REMOTE_SETTING_STATE,
    { ...device, optType: optional(number) },
    { response: list<PendingUserChange>('toNickname', 'countryCode', 'phoneNumber') },
  ),

  // Signed operations on users, phone numbers, passwords and keys
  /** Resolves to the counter (`moc`) for the next signed operation. */
  GENERAL_LOCK_GET_DEVICE_MOC: post(path.API_POST_GENERAL_LOCK_GET_DEVICE_MOC, device, {
    response: shape<number | string>(),
  }),
  /**
   * `toUid` is the new user's account, `toLocalUid` the user's ID on the lock. `aesCiphertext` is the secret
   * that the lock shares with the new user, encrypted with `toUidPubkey`. `rp` is a constant.
   */
  GENERAL_LOCK_REMOTE_ADD_USER_PHONE_NUMBER: post(
    path.API_POST_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER,
    {
      ...operation,
      rp: number,
      toUid: id,
      toUidPubkey: text,
      toNickname: text,
      toLocalUid: id,
      aesCiphertext: text,
      userPwdCiphertext: text,
      countryCode: text,
      phoneNumber: text,
      sign: text,
      ...passwordVersion,
    },
  ),
  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER: post(
    path.API_POST_GENERAL_LOCK_REMOTE_DELETE_PHONE_NUMBER,
    { ...operation, delUid: id, sign: text, userPwdHashCpt: text, ...passwordVersion },
  ),
  /** For users who remove themselves from the lock. */
  GENERAL_LOCK_REMOTE_DELETE_USER_PHONE_NUMBER_NOT_PWD: post(
    path.API_POST_GENERAL_LOCK_REMOTE_DELETE_PHONE_NUMBER_NOT_PWD,
    { ...operation, delUid: id, sign: text },
  ),
  /**
   * Adds, changes or deletes a user's password. `keyCpt` contains the hashes of the current and the new one.
   */
  GENERAL_LOCK_REMOTE_OPERATE_USER_PASSWORD: post(
    path.API_POST_GENERAL_LOCK_REMOTE_OPERATE_PASSWORD,
    { ...operation, keyCpt: text, sign: text, ...passwordVersion },
  ),
  /** Suspends a lock user or a key, or ends the suspension. */
  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY: post(
    path.API_POST_GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY,
    userOrKeyOperation,
  ),
  /** Replaces GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY for locks with the hardware variant PRW7. */
  GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI: post(
    path.API_POST_GENERAL_LOCK_REMOTE_OPT_USER_OR_KEY_TODO_NOTI,
    userOrKeyOperation,
  ),
  GENERAL_LOCK_UPDATE_LOCK_LOCAL_USER_NAME: post(path.API_POST_GENERAL_LOCK_UPDATE_LOCK_USER_NAME, {
    ...device,
    uid: id,
    nickname: text,
    sign: text,
  }),

  // Settings and status
  GENERAL_LOCK_REMOTE_SET_PARAMS: post(path.API_POST_GENERAL_LOCK_REMOTE_SET_PARAMS, {
    ...operation,
    params: json<{ optType: number; setVal: string }>(),
    sign: text,
  }),
  GENERAL_LOCK_GET_REMOTE_SET_PARAMS: post(
    path.API_POST_GENERAL_LOCK_GET_REMOTE_SET_PARAMS,
    device,
    { response: shape<Maybe<RemoteSetting[]>>() },
  ),
  GENERAL_LOCK_GET_PARAMS_CONFIG: get(path.API_POST_GENERAL_LOCK_GET_PARAMS_CONFIG, device, {
    response: shape<Maybe<ParamsConfig>>(),
  }),
  /** `appConfig` and `optRecord` are JSON strings. */
  GENERAL_LOCK_SET_PARAMS_CONFIG: post(path.API_POST_GENERAL_LOCK_SET_PARAMS_CONFIG, {
    ...device,
    appConfig: text,
    phoneModel: text,
    optRecord: optional(text),
  }),
  /** `deviceId` is enough for General locks. */
  GENERAL_LOCK_GET_LOCK_STATUS: get(
    path.API_POST_GENERAL_LOCK_GET_DEVICE_STATUS,
    { ...device, sn: optional(text), devId: optional(text) },
    { response: shape<Maybe<GeneralLockStatus>>() },
  ),
  CHECK_DEVICE_NEW_VERSION: get('/api/lock/checkVersion', device, {
    response: shape<Maybe<LockVersion>>(),
  }),
  GET_USER_UNLOCK_PERIOD: get(
    '/api/lock/getUserUnlockTimeRange',
    { ...device, userId: id },
    { response: shape<Maybe<UnlockPeriod>>() },
  ),

  // Live video of the door. `tid` identifies the video or a visitor's call.
  GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ: post(
    path.API_POST_GENERAL_LOCK_REMOTE_LOOK_OUTSIDE_REQ,
    device,
    { response: shape<{ tid: string }>() },
  ),
  GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS: get(
    path.API_POST_GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS,
    { tid: text },
    { response: shape<Maybe<LookOutsideStatus>>(), polled: true },
  ),
  /** `cmd`: a `REMOTE_LOOK_OUTSIDE_CMD`. */
  GENERAL_LOCK_LOOK_OUTSIDE_CMD: post(path.API_POST_GENERAL_LOCK_LOOK_OUTSIDE_CMD, {
    tid: text,
    cmd: number,
    sign: text,
  }),
  /** GENERAL_LOCK_LOOK_OUTSIDE_CMD with the fields from a web page. */
  GENERAL_LOCK_LOOK_OUTSIDE_CMD_BY_PARAMS: post(
    path.API_POST_GENERAL_LOCK_LOOK_OUTSIDE_CMD,
    fromWebPage,
  ),
  /** Reports whether the user could see the door. `result`: a `REMOTE_LOOK_OUTSIDE_OPT_LIST_RESULT`. */
  GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT: post(
    path.API_POST_GENERAL_LOCK_LOOK_OUTSIDE_OPT_LIST_RESULT,
    { tid: text, result: number },
  ),
  /** `type`: 0 = a visitor's call, 1 = live video. `videoTime`: seconds. */
  GENERAL_LOCK_SUBMIT_VIDEO_DURATION: post(path.API_POST_GENERAL_LOCK_SUBMIT_VIDEO_LOOK_DURATION, {
    type: number,
    tid: text,
    videoTime: number,
  }),

  // Records and their pictures. The first page is 1.
  GENERAL_LOCK_GET_OPERATE_RECORD: get(path.API_POST_GENERAL_LOCK_GET_OPERATE_RECORD, page, {
    response: list<OperateRecordRow>('imageUrl', 'videoUrl'),
    polled: true,
  }),
  /** `date`: any time of the day, in seconds. */
  GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE: get(
    path.API_POST_GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE,
    { ...device, date: number, pageIndex: number, pageSize: number },
    { response: list<OperateRecordRow>('imageUrl', 'videoUrl') },
  ),
  GENERAL_LOCK_GET_CAPTURE_RECORD: get(path.API_POST_GENERAL_LOCK_GET_CAPTURE_RECORD, page, {
    response: list<CaptureRecordRow>('imageUrl', 'videoUrl'),
    polled: true,
  }),
  GENERAL_LOCK_GET_WARNING_RECORD: get(path.API_POST_GENERAL_LOCK_GET_WARNING_RECORD, page, {
    response: list<WarningRecordRow>('alarmUrl', 'alarmVideoUrl'),
    polled: true,
  }),
  /** Resolves to a token for uploading a picture of a video call to `imageUrl`. */
  GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN: post(
    path.API_POST_GENERAL_LOCK_GET_DEVICE_SNAP_IMG_URL_TOKEN,
    { imageUrl: text },
    { response: shape<UploadToken>() },
  ),
  /** Resolves to a token for uploading a picture that is then added to a record. */
  GENERAL_LOCK_GET_UPLOAD_OSS_TOKEN: post(
    path.API_POST_GENERAL_LOCK_GET_UPLOAD_OSS_TOKEN,
    { type: number, filename: text, ...device },
    { response: shape<UploadToken>() },
  ),
  /** Adds the uploaded picture to the record that has this `id` and `ctime` (creation time). */
  GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT: post(path.API_POST_GENERAL_LOCK_UPLOAD_RECORD_SNAPSHOT, {
    id,
    type: number,
    fileUrl: text,
    ctime: number,
  }),

  // Files and voice messages
  /** Shortens URLs. `scUrl` is the short one. */
  GENERAL_LOCK_GET_SHORT_URL: post(
    path.API_POST_GENERAL_LOCK_GET_SHORT_URL,
    { longChainList: json<{ id: number; url: string }[]>() },
    { response: shape<{ id: number; scUrl: string }[]>() },
  ),
  GET_USER_VOICE_MSG_INFO: get(
    '/api/theme/getUserVoiceMsg',
    { ...device, userId: id },
    { response: shape<Maybe<VoiceMessage>>() },
  ),
};

/** Form fields of a recording. `UPLOAD_VOICE_MSG_FILE` in GENERAL_LOCK_API sends them with the file. */
export const voiceUpload = post(
  '/transcoder/audio/upVoiceMsgFile',
  { sampleRate: text, bitRate: text, channels: text },
  { response: shape<UploadedVoice>(), noRetry: true },
);
