import { payment } from '@orsel/foundation/constants/payment';
import { parseJsonObject, stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';

/** Words that set an offer off. What it doesn't say of its look is up to the screen. */
export interface Tag {
  readonly text: string;
  readonly bgColor?: string;
  readonly textColor?: string;
  readonly textSize?: number;
}

interface Tags {
  /** In the corner of the offer. */
  readonly title?: Tag;
  /** Below its name. */
  readonly content?: Tag;
}

/** The tags in a merchandise's `extra`; none when it is of a kind that the app doesn't know. */
export function parseTags(extra: string | undefined | null): Tags {
  const record = extra
    ? tryParse('The extras of an offer', () => parseJsonObject(extra))
    : undefined;
  return record?.v === payment.LOCK_SERVICE_MERCH_EXTRA.DEFAULT
    ? { title: parseTag(record.title), content: parseTag(record.content) }
    : {};
}

function parseTag(value: unknown): Tag | undefined {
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
