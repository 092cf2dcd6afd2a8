import type { Announcement } from '@orsel/cloud/api/answers/account';
import { Log_W } from '@orsel/foundation/log/Log';
import { jsonRecord, textOf } from '@orsel/foundation/utils/jsonRecord';
import { getCurrentLocal } from '@orsel/i18n/strings';

/** The announcement's HTML in the app's language, or in its own; empty when it can't be read. */
export function announcementText({ id, content }: Announcement): string {
  try {
    const texts = jsonRecord(content);
    return textOf(texts[getCurrentLocal()]) || textOf(texts[String(texts.default)]) || '';
  } catch (fault) {
    Log_W('An announcement cannot be read -> ', id, fault);
    return '';
  }
}
