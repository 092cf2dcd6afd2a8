import {
  createCallBuilders,
  flag,
  id,
  list,
  type Maybe,
  number,
  optional,
  shape,
  text,
} from './call';
import type { DeviceUser } from './responses/d1';
import type {
  Firmware,
  SanitizerDetail,
  SanitizerExtData,
  SanitizerIdentity,
} from './responses/sanitizer';
import { SanitizerApiPath as path } from './SanitizerApiPath';

// Envelope B: responses have the format {code, desc, data}.
const { post } = createCallBuilders({ envelope: 'B', sessionHeader: 'sid' });
// Firmware requests have the same session header, but envelope A: {resultCode, msg, data}.
const { post: postForUpdate } = createCallBuilders({ envelope: 'A', sessionHeader: 'sid' });

const sanitizer = { sn: text, deviceModel: text };

export const sanitizerCalls = {
  SANITIZER_GET_DETAIL_BY_BARCODE: post(
    path.API_POST_SANITIZER_GET_DETAIL_BY_BAR_CODE,
    { barCode: text },
    { response: shape<SanitizerIdentity>() },
  ),
  /**
   * `firstBindStatus`: true if the sanitizer never had a user before. Older sanitizers don't know this. For
   * them, the app sends the time of the first use instead (`activeTime`).
   */
  SANITIZER_BIND: post(
    path.API_POST_SANITIZER_BIND_INFO,
    {
      ...sanitizer,
      nickname: text,
      remoteUnlockKeyLabel: text,
      remoteUnlockPubKey: text,
      licToken: text,
      localKeyCiphertext: text,
      activeTime: optional(number),
      firstBindStatus: optional(flag),
    },
    { noRetry: true },
  ),
  SANITIZER_USER_LIST: post(path.API_POST_SANITIZER_USER_LIST_INFO, sanitizer, {
    response: list<DeviceUser>('phoneNumber', 'nickname', 'userAvatar'),
  }),
  /** Removes the user `uid` from the sanitizer. An empty `uid` removes the sanitizer from the account. */
  SANITIZER_UNBIND: post(
    path.API_POST_SANITIZER_UNBIND_INFO,
    { ...sanitizer, uid: id },
    { noRetry: true },
  ),
  /** Gives another user access to the sanitizer. */
  SANITIZER_SHARE_BING: post(path.API_POST_SANITIZER_SHARE_BING_INFO, {
    ...sanitizer,
    phoneNumber: text,
    countryCode: text,
    nickname: text,
    remoteUnlockKeyLabel: text,
    licToken: text,
  }),
  SANITIZER_DETAIL_INFO: post(path.API_POST_SANITIZER_DETAIL_INFO, sanitizer, {
    response: shape<SanitizerDetail>(),
  }),
  /** `licToken` permits the user to use the sanitizer's key in the key service. */
  SANITIZER_AUTH_DETAIL_INFO: post(path.API_POST_SANITIZER_AUTH_DETAIL_INFO, sanitizer, {
    response: shape<{ licToken: string }>(),
    noRetry: true,
  }),
  SANITIZER_SET_NICK_NAME: post(path.API_POST_SANITIZER_SET_NICK_NAME_INFO, {
    ...sanitizer,
    nickname: text,
  }),
  /** Reports how long the sanitizer has been running, and how often it was charged. */
  SANITIZER_RUN: post(path.API_POST_SANITIZER_RUN_INFO, {
    ...sanitizer,
    firVersion: number,
    ionRumtime: number,
    sysUseTime: number,
    strongUseTime: number,
    chargeTimes: number,
  }),
  SANITIZER_GET_EXT_DATA: post(
    path.API_POST_SANITIZER_GET_EXT_DATA,
    { devId: text, sn: text },
    { response: shape<Maybe<SanitizerExtData>>() },
  ),

  /**
   * `type` contains the major and minor version, `version` the build number. `data` is empty if there is no
   * newer firmware.
   */
  SANITIZER_FIRMWARE_LAST: postForUpdate(
    path.API_POST_SANITIZER_FIRMWARE_LAST,
    { deviceModel: text, version: number, type: number },
    { response: shape<Maybe<Firmware>>() },
  ),
  /** `deviceType`: 1 = sanitizer managed nearby, 2 = sanitizer managed over MQTT, 3 = accessory. */
  SANITIZER_FIRMWARE_LAST_V2: postForUpdate(
    path.API_POST_SANITIZER_FIRMWARE_LAST,
    { deviceModel: text, version: number, type: number, deviceType: number },
    { response: shape<Maybe<Firmware>>() },
  ),
};
