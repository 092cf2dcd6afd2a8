import { Log_W } from '@orsel/foundation/log/Log';
import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { jsonRecord } from '@orsel/foundation/utils/jsonRecord';

/** What a tapped notification says as JSON; null when that can't be read. */
export function noticeRecord({ type, data }: NoticeData): ReturnType<typeof jsonRecord> | null {
  try {
    return jsonRecord(data ?? '');
  } catch (fault) {
    Log_W('The data of a notification cannot be read, type -> ', type, fault);
    return null;
  }
}
