import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';

/** A message from the platform, for the app alone: the phone shows nothing of it. */
export interface PushMessage {
  /** A `JPushType`, or one that this version doesn't know. */
  readonly type?: number;
  readonly title?: string;
  /** What to show, or JSON text; the type tells. */
  readonly data?: string;
  /** JSON text. */
  readonly extData?: string;
  /** Of the lock or sanitizer that it is about, if it says so. */
  readonly deviceId?: string;
}

/** Fails when the text holds no message. A field that is not what it should be counts as missing. */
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
