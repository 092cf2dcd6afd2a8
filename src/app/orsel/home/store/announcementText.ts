import type { Announcement } from '@orsel/cloud/api/responses/account';
import { jsonRecord, textOf } from '@orsel/foundation/utils/parseJsonObject';
import { readable } from '@orsel/foundation/utils/tryParse';
import { getCurrentLocal } from '@orsel/i18n/strings';

/** The announcement's HTML in the app's language, or in its own; empty when it can't be read. */
export function announcementText({ id, content }: Announcement): string {
  const texts = readable(`Announcement ${id}`, () => jsonRecord(content)) ?? {};
  return textOf(texts[getCurrentLocal()]) || textOf(texts[String(texts.default)]) || '';
}
