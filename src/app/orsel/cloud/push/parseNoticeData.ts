import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { type JsonObject, parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';

/** What a tapped notification says as JSON; null when it says nothing, or nothing that can be read. */
export function parseNoticeData({ type, data }: NoticeData): JsonObject | null {
  return (
    (data && tryParse(`The data of a notification ${type}`, () => parseJsonObject(data))) || null
  );
}
