import type { NoticeData } from '@orsel/foundation/session/NoticeData';
import { type JsonObject, parseJsonObject } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';

/** Parses the `data` of a notification, which is a JSON string. Returns null if it is missing or invalid. */
export function parseNoticeDetails({ type, data }: NoticeData): JsonObject | null {
  return (
    (data && tryRead(`The data of a notification ${type}`, () => parseJsonObject(data))) || null
  );
}
