import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';

/** Parses the extras of a tapped notification. Returns null if they are invalid. */
export function parseNotice(extras: string): NoticeData | null {
  const notice = tryRead('A tapped notification', () => parseJsonObject(extras));
  if (!notice) {
    return null;
  }
  const { type, data, deviceId, text } = notice;
  return {
    type: typeof type === 'number' ? type : stringOrUndefined(type),
    data: stringOrUndefined(data),
    deviceId: stringOrUndefined(deviceId),
    text: stringOrUndefined(text),
  };
}
