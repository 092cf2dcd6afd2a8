import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { type JsonRecord, jsonRecord } from '@orsel/foundation/utils/parseJsonObject';
import { readable } from '@orsel/foundation/utils/tryParse';

/** What a tapped notification says as JSON; null when it says nothing, or nothing that can be read. */
export function noticeRecord({ type, data }: NoticeData): JsonRecord | null {
  return (data && readable(`The data of a notification ${type}`, () => jsonRecord(data))) || null;
}
