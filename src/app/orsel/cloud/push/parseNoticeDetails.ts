import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { type JsonObject, parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';

/** Parses the `data` of a notification, which is a JSON string. Returns null if it is missing or invalid. */
export function parseNoticeDetails({ type, data }: NoticeData): JsonObject | null {
  return (
    (data && tryParse(`The data of a notification ${type}`, () => parseJsonObject(data))) || null
  );
}
