import { payment } from '@orsel/foundation/constants/payment';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';

/** Highlighted text on an offer. The screen chooses colors and sizes that are missing. */
export interface Tag {
  readonly text: string;
  readonly bgColor?: string;
  readonly textColor?: string;
  readonly textSize?: number;
}

interface Tags {
  /** In the corner of the offer's card. */
  readonly title?: Tag;
  /** Below the offer's name. */
  readonly content?: Tag;
}

/** Parses the tags in an offer's `extra`. */
export function parseTags(extra: string | undefined | null): Tags {
  const record = extra
    ? tryRead('The extras of an offer', () => parseJsonObject(extra))
    : undefined;
  return record?.v === payment.LOCK_SERVICE_MERCH_EXTRA.DEFAULT
    ? { title: parseTag(record.title), content: parseTag(record.content) }
    : {};
}

function parseTag(value: unknown): Tag | undefined {
  // `Object` turns a missing tag into an empty object.
  const { text, bgColor, textColor, textSize } = Object(value);
  return stringOrUndefined(text)
    ? {
        text,
        bgColor: stringOrUndefined(bgColor),
        textColor: stringOrUndefined(textColor),
        textSize: typeof textSize === 'number' ? textSize : undefined,
      }
    : undefined;
}
