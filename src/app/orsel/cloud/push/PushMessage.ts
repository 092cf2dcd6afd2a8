import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';

/** A message for the app. The phone doesn't show it as a notification. */
export interface PushMessage {
  /** A `JPushType`, or a newer type that this version doesn't know. */
  readonly type?: number;
  readonly title?: string;
  /** A text to show or a JSON string, depending on the type. */
  readonly data?: string;
  /** JSON string. */
  readonly extData?: string;
  readonly deviceId?: string;
}

export function parsePushMessage(text: string): PushMessage {
  const { type, title, data, extData, deviceId } = parseJsonObject(text);
  return {
    type: Number.parseInt(String(type), 10) || undefined,
    title: stringOrUndefined(title),
    data: stringOrUndefined(data),
    extData: stringOrUndefined(extData),
    deviceId: stringOrUndefined(deviceId),
  };
}
