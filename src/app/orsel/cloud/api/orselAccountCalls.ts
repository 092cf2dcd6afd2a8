import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import type { UploadToken } from '@platform/objectStorage.types';
import { createCallBuilders, flag, id, type Maybe, number, shape, text, withDefault } from './call';
import { OrselApiPath as path } from './OrselApiPath';
import type {
  Announcement,
  AppUpgrade,
  KnownPhoneCert,
  MessageRow,
  PhoneCert,
  SmsCodeResponse,
  UserRecord,
} from './responses/account';

// Envelope A: responses have the format {resultCode, msg, data}.
const { get, post } = createCallBuilders({ envelope: 'A', sessionHeader: 'sessionId' });

const phone = { phoneNumber: text, countryCode: text };
/** `chkval` is a checksum of the other fields, see `computeCheckValue`. */
const phoneWithCheckValue = { ...phone, chkval: text };
/** A string on Android, a number on iOS. */
const buildNumber = id;
const codeRequest = { ...phone, uuid: text, stmp: number, chkval: text };

/** The account, its phone keys and messages, and the app itself, on the main back end. */
export const orselAccountCalls = {
  // Sign-in
  AUTHENTICATE_CODE: post(path.API_REQUEST_CODE_URL, codeRequest, {
    response: shape<SmsCodeResponse>(),
    session: 'none',
    noRetry: true,
  }),
  // Not retried: a captcha result is valid for one request, and a second SMS would invalidate the first code.
  AUTHENTICATE_CODE_CAPTCHA: post(
    path.API_REQUEST_CODE_CAPTCHA_URL,
    { ...codeRequest, lotNumber: text, captchaOutput: text, passToken: text, genTime: text },
    { response: shape<SmsCodeResponse>(), session: 'none', noRetry: true },
  ),
  GET_LOGIN_CAPTCHA_CONFIG: get(path.API_LOGIN_CAPTCHA_CONFIG_URL, phone, {
    response: shape<Maybe<{ captchaId?: string }>>(),
    session: 'none',
  }),
  /** Signs in with the code from the SMS. */
  AUTHENTICATE_LOGIN: post(
    path.API_USER_LOGIN_URL,
    {
      ...phone,
      code: text,
      type: text,
      registrationId: text,
      deviceId: text,
      deviceType: number,
      secretCode: text,
      version: buildNumber,
    },
    { response: shape<UserRecord>(), session: 'none', noRetry: true },
  ),
  /** Resolves to a code that only a phone with the user's key can decrypt. */
  GET_LOGIN_CODE: get(
    path.API_GET_LOGIN_CODE,
    { keyLabel: text },
    { response: shape<string>(), session: 'none', noRetry: true },
  ),
  /** Signs in with the code of GET_LOGIN_CODE, which is part of `chkval`. */
  LOGIN_USE_CODE: post(
    path.API_LOGIN_USE_CODE,
    {
      keyLabel: text,
      ...phone,
      registrationId: text,
      deviceId: text,
      deviceType: number,
      version: buildNumber,
      chkval: text,
    },
    { response: shape<UserRecord>(), session: 'none', noRetry: true },
  ),
  LOGOUT: post(path.API_USER_LOGIN_OUT_URL, {}),
  SET_LOCAL_LANG: post(
    path.API_SET_LOCAL_LANG,
    { countryCode: text, phoneNumber: text, lang: text, chkval: text },
    { session: 'optional' },
  ),

  // The account and its keys
  /** `data` is empty if there is no such account. */
  GET_USER_INFO: post(path.API_GET_USER_INFO, phoneWithCheckValue, {
    response: shape<Maybe<{ id?: number }>>(),
    session: 'none',
  }),
  /** `connectType`: one of `CONSTANT.USE_LOCAL_KEY_TYPE`, here and in GENERATE_CERT. */
  GET_CERT_INFO: post(
    path.API_GET_CERT_INFO,
    { ...phone, connectType: number, chkval: text },
    { response: shape<Maybe<KnownPhoneCert[]>>(), session: 'none' },
  ),
  /** Creates the certificate for a phone key. */
  GENERATE_CERT: post(
    path.API_USER_REGISTER_CERT,
    {
      deviceId: text,
      deviceType: number,
      publicKey: text,
      sign: text,
      producer: text,
      algorithmType: number,
      connectType: withDefault(number, 0),
      keyLabel: text,
      cipherTextKey: text,
      sm2PubKey: text,
    },
    { response: shape<PhoneCert>(), noRetry: true },
  ),
  /** Resolves to the ticket that opens the key service. */
  QEV_GET_TICKET: post(path.API_QEV_GET_TICKET, phoneWithCheckValue, {
    response: shape<string>(),
    session: 'none',
  }),
  /** Reports the key that is in the phone's own key store. */
  REPORT_MOBILE_KEYIDS: get(path.API_REPORT_MOBILE_KEYIDS, { keyIds: text }),
  /** Sends an SMS code, which the next call checks. Both calls are unused. */
  GET_DEVICE_KEY_STRONG_ALERT_CODE: post(path.API_GET_DEVICE_KEY_STRONG_ALERT_CODE, {
    chkval: text,
  }),
  VERIFY_DEVICE_KEY_STRONG_ALERT_CODE: post(path.API_VERIFY_DEVICE_KEY_STRONG_ALERT_CODE, {
    chkval: text,
  }),
  UPDATE_ACCOUNT_USER_AVATAR: post(path.API_UPDATE_ACCOUNT_USER_AVATAR, { avatarUrl: text }),
  SET_USER_NICKNAME: post(path.API_SET_USER_NICKNAME, { nickname: text }),
  /** Resolves to a token for an upload to the object storage (OSS). */
  GET_OSS_TOKEN: get(
    path.API_GET_OSS_TOKEN,
    { fileName: text },
    { response: shape<UploadToken>() },
  ),
  CHANGE_PHONENUMBER_AUTHENTICATE_CODE: post(path.API_REQUEST_CHANGE_PHONENUMBER_CODE_URL, phone, {
    response: shape<SmsCodeResponse>(),
    noRetry: true,
  }),
  CHECK_CHANGE_PHONENUMBER_AUTHENTICATE_CODE: post(
    path.API_CHANGE_PHONENUMBER_CHECK_CODE_URL,
    { ...phone, code: text, secretCode: text },
    { noRetry: true },
  ),
  CHANGE_PHONENUMBER: post(
    path.API_CHANGE_PHONENUMBER,
    { ...phone, code: text, secretCode: text },
    { noRetry: true },
  ),
  /** Also resolves if the account has devices, with the code ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES. */
  REVOKE_ACCOUNT_REQ: post(path.API_REVOKE_ACCOUNT_REQUEST, { chkval: text }, { noRetry: true }),
  /** The SMS code is sent only as part of `chkval`. */
  SUBMIT_REVOKE_ACCOUNT: post(path.API_REVOKE_ACCOUNT, { chkval: text }, { noRetry: true }),
  GET_MQTT_LOGIN_INFO: get(path.API_GET_USER_MQTT_LOGIN_INFO, {}, { response: shape<MqttInfo>() }),
  SET_REMOTE_QUICK_UNLOCK: post(path.API_SET_REMOTE_QUICK_UNLOCK, { quickUnlock: flag }),

  // Messages and announcements
  GET_MY_MESSAGE_LIST: get(
    path.API_GET_MY_MESSAGE_LIST,
    { page: number, pageSize: number },
    { response: shape<Maybe<MessageRow[]>>() },
  ),
  /** Marks all messages up to `time` as read. */
  SET_MY_MESSAGE_READ: post(path.API_SET_MY_MESSAGE_READ, { time: number }),
  GET_ANNOUNCEMENT_LIST: post(
    path.API_GET_ANNOUNCEMENT_LIST,
    { type: number },
    { response: shape<Maybe<Announcement[]>>() },
  ),

  // The app
  /** `data` is the back end's time in milliseconds. */
  GET_NET_TIME_STAMP: get(path.API_GET_NET_TIME_STAMP, {}, { session: 'none' }),
  GET_UPLOAD_LOG_OSS_TOKEN: post(
    path.API_GET_UPLOAD_LOG_OSS_TOKEN,
    { fileName: text, stmp: number, chkval: text },
    { response: shape<UploadToken>(), session: 'none' },
  ),
  SUBMIT_UPLOAD_LOG_INFO: post(
    path.API_SUBMIT_UPLOAD_LOG_INFO,
    { deviceId: text, deviceInfo: text, stmp: number, url: text, env: number, chkval: text },
    { session: 'none' },
  ),
  /** `data` is empty if the app is up to date. */
  CHECK_APP_UPGRADE: get(
    path.API_CHECK_APP_UPGRADE,
    { innerVersion: buildNumber, platform: number },
    { response: shape<Maybe<AppUpgrade>>(), session: 'none' },
  ),
};
