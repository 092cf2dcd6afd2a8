import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { jsonRecord, textOf } from '@orsel/foundation/utils/parseJsonObject';
import { readable } from '@orsel/foundation/utils/tryParse';

/** Reads the extras of a tapped notification; null when they can't be read. */
export function noticeOf(extras: string): NoticeData | null {
  const notice = readable('A tapped notification', () => jsonRecord(extras));
  if (!notice) {
    return null;
  }
  const { type, data, deviceId, text } = notice;
  return {
    type: typeof type === 'number' ? type : textOf(type),
    data: textOf(data),
    deviceId: textOf(deviceId),
    text: textOf(text),
  };
}
