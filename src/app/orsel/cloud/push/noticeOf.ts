import { Log_W } from '@orsel/foundation/log/Log';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { jsonRecord, textOf } from '@orsel/foundation/utils/jsonRecord';

/** Reads the extras of a tapped notification; null when they can't be read. */
export function noticeOf(extras: string): NoticeData | null {
  try {
    const { type, data, deviceId, text } = jsonRecord(extras);
    return {
      type: typeof type === 'number' ? type : textOf(type),
      data: textOf(data),
      deviceId: textOf(deviceId),
      text: textOf(text),
    };
  } catch (fault) {
    Log_W('A tapped notification cannot be read', fault);
    return null;
  }
}
