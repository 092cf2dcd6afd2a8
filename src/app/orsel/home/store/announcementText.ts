import type { Announcement } from '@orsel/cloud/api/responses/account';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { getCurrentLocal } from '@orsel/i18n/strings';

/**
 * Returns the HTML of the announcement in the app's language, or else in the announcement's default language.
 * Empty if the content can't be parsed.
 */
export function announcementText({ id, content }: Announcement): string {
  const texts = tryRead(`Announcement ${id}`, () => parseJsonObject(content)) ?? {};
  return (
    stringOrUndefined(texts[getCurrentLocal()]) ||
    stringOrUndefined(texts[String(texts.default)]) ||
    ''
  );
}
