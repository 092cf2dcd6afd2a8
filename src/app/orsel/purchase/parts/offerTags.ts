import { payment } from '@orsel/foundation/constants/payment';
import { jsonRecord, textOf } from '@orsel/foundation/utils/parseJsonObject';
import { readable } from '@orsel/foundation/utils/tryParse';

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
export function tagsOf(extra: string | undefined | null): Tags {
  const record = extra ? readable('The extras of an offer', () => jsonRecord(extra)) : undefined;
  return record?.v === payment.LOCK_SERVICE_MERCH_EXTRA.DEFAULT
    ? { title: tagOf(record.title), content: tagOf(record.content) }
    : {};
}

function tagOf(value: unknown): Tag | undefined {
  const { text, bgColor, textColor, textSize } = Object(value);
  return textOf(text)
    ? {
        text,
        bgColor: textOf(bgColor),
        textColor: textOf(textColor),
        textSize: typeof textSize === 'number' ? textSize : undefined,
      }
    : undefined;
}
