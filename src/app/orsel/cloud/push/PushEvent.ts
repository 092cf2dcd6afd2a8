import { EventType } from '@orsel/foundation/constants/EventType';
import { notifications } from '@orsel/foundation/constants/notifications';
import {
  type JsonObject,
  parseJsonObject,
  stringOrUndefined,
} from '@orsel/foundation/utils/parseJsonObject';
import { strings } from '@orsel/i18n/strings';
import { JPushType } from './JPushType';
import type { PushMessage } from './PushMessage';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onReceivePushMessage: PushEvent;
  }
}

const {
  HOME_PUSH_TYPE_SHOW_WARN_POP: WARNING,
  HOME_PUSH_TYPE_SHOW_EXIT_LOGIN_POP: SIGNED_IN_ELSEWHERE,
  HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS: REFRESH,
  HOME_PUSH_TYPE_SHOW_ATTACH_DEVICE_ONLINE_STATUS: ACCESSORY_STATUS,
  HOME_PUSH_TYPE_THEME_OPERATE_RESULT: THEME_RESULT,
  HOME_PUSH_TYPE_REMOTE_ADD_PHONE_RESULT: PHONE_ADDED,
} = notifications;
const { EVENT_TYPE_ON_UPDATE_LOCK_USER_NAME: USER_RENAMED } = EventType;

export type PushEvent = Details & {
  deviceId?: string;
};

type Details =
  | { type: typeof WARNING; headerTitle: string; content: string; confirmBtnTxt: string }
  | { type: typeof SIGNED_IN_ELSEWHERE }
  | { type: typeof REFRESH }
  /**
   * About a sanitizer's accessory: { linkSn, linkDevId, status, deviceDevId }. `link…` identifies the
   * sanitizer, `deviceDevId` the accessory. `status` 1 = online.
   */
  | { type: typeof ACCESSORY_STATUS; data: JsonObject }
  /** { result, optType, targetUid, targetUserName, targetThemeId, targetThemeName }: see `ThemeReport`. */
  | { type: typeof THEME_RESULT; data: JsonObject }
  /** { result, phoneNumber }. `result` 0 = success. */
  | { type: typeof PHONE_ADDED; data: JsonObject }
  | { type: typeof USER_RENAMED };

const warnings: ReadonlySet<number | undefined> = new Set([
  JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER,
  JPushType.JPUSH_LOCK_UNUSUAL_SHAKE,
  JPushType.JPUSH_MECHANICAL_KEY_OPEN,
  JPushType.JPUSH_LOCK_LINK_BREAK,
  JPushType.JPUSH_LOCK_UNUSUAL_PRIZE,
  JPushType.JPUSH_CLOSE_DOOR_REMIND,
  JPushType.JPUSH_REMOTE_KEY_ENABLE,
  JPushType.JPUSH_REMOTE_KEY_DISABLE,
  JPushType.JPUSH_REMOTE_USER_ENABLE,
  JPushType.JPUSH_REMOTE_USER_DISABLE,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_DEL_PHONE_NUMBER,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_MANAGER_PERSONAL_DEVICE_PWD,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_USER,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_USER,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_ON_KEY,
  JPushType.JPUSH_GENERAL_LOCK_REMOTE_TRUN_OFF_KEY,
  JPushType.JPUSH_GENERAL_LOCK_STAY_ALARM,
]);

/** Returns undefined if the message doesn't concern any screen. */
export function toPushEvent(message: PushMessage): PushEvent | undefined {
  const event = convertByType(message);
  // If the event already has a `deviceId`, it stays.
  return event && { deviceId: message.deviceId, ...event };
}

function convertByType(message: PushMessage): PushEvent | undefined {
  const { type, title, data = '', extData = '' } = message;
  if (warnings.has(type)) {
    return {
      type: WARNING,
      headerTitle: title || strings('common.pushMessagePopDefaultHeaderTitle'),
      content: data,
      confirmBtnTxt: strings('common.confirmTxt'),
    };
  }
  switch (type) {
    // The phone also shows a notification about each visitor.
    case JPushType.JPUSH_REMOTE_UNLOCK_REQUEST:
    case JPushType.JPUSH_REMOTE_UNLOCK_TIMEOUT:
    // No screen shows the lock mode.
    case JPushType.JPUSH_LOCK_MODE:
      return undefined;
    case JPushType.JPUSH_LONG_DISTANCE_LOGIN:
      return { type: SIGNED_IN_ELSEWHERE };
    case JPushType.JPUSH_SANITIZER_ATTACH_DEVICE_ONLINE_STATUS:
      return { type: ACCESSORY_STATUS, data: parseJsonObject(data) };
    case JPushType.JPUSH_GENERAL_LOCK_THEME_OPERATE_RESULT:
      return { type: THEME_RESULT, data: parseJsonObject(data) };
    case JPushType.JPUSH_GENERAL_LOCK_REMOTE_ADD_PHONE_NUMBER:
      return { type: PHONE_ADDED, data: parseJsonObject(extData) };
    case JPushType.JPUSH_LOCK_UPDATE_USER_NAME:
      return { type: USER_RENAMED, deviceId: stringOrUndefined(parseJsonObject(data).deviceId) };
    default:
      // Also for unknown types: the refreshed device list shows any change.
      return { type: REFRESH };
  }
}
