import { textFromCodeUnits, toCodeUnits } from './codeUnits';
import { GBK_CHARACTERS } from './gbkCharacters.generated';

type Text = string | null | undefined;

// A GBK character has two bytes, called lead and trail. `GBK_CHARACTERS` has one row for each lead byte.
const FIRST_LEAD = 0x81;
const FIRST_TRAIL = 0x40;
const ROW_LENGTH = 0xc0;

const isAscii = (code: number) => code <= 0x7f;

/** Names are short, so searching the table is cheaper than building a reverse table. */
const indexInTable = (code: number) => GBK_CHARACTERS.indexOf(String.fromCharCode(code));

/**
 * Converts strings to and from GBK, which locks use for the names of users and keys. Also converts to and
 * from UTF-8 in a string with one character per byte.
 *
 * Characters missing in GBK corrupt a name, so check it with `isGbkText` before sending it.
 */
export class CharsetUtil {
  UTF16StrToGBKArray(text: Text): number[] {
    return toCodeUnits(text ?? '').flatMap((unit) => {
      const code = this.UniCode2GBKCode(unit);
      return code > 0xff ? [code >> 8, code & 0xff] : [code];
    });
  }

  /** Ignores an incomplete last character: locks may cut a name in the middle of a character. */
  GBKArrayToUTF16Str(bytes: ArrayLike<number> | null | undefined): string {
    const units: number[] = [];
    let lead: number | null = null;
    for (const value of Array.from(bytes ?? [])) {
      const byte = value & 0xff;
      if (lead !== null) {
        units.push(this.GBKCode2UniCode((lead << 8) | byte));
        lead = null;
      } else if (isAscii(byte)) {
        units.push(byte);
      } else {
        lead = byte;
      }
    }
    return textFromCodeUnits(units);
  }

  /** Returns a string with one character per byte. */
  UTF16StrToGBKStr(text: Text): string {
    return textFromCodeUnits(this.UTF16StrToGBKArray(text));
  }

  GBKStrToUTF16Str(text: Text): string {
    return this.GBKArrayToUTF16Str(toCodeUnits(text ?? ''));
  }

  /** Unlike standard UTF-8, encodes each half of a surrogate pair separately, as three bytes. */
  UTF16StrToUTF8Str(text: Text): string {
    const bytes = toCodeUnits(text ?? '').flatMap((unit) => {
      if (isAscii(unit)) {
        return [unit];
      }
      const last = 0x80 | (unit & 0x3f);
      if (unit <= 0x7ff) {
        return [0xc0 | (unit >> 6), last];
      }
      return [0xe0 | (unit >> 12), 0x80 | ((unit >> 6) & 0x3f), last];
    });
    return textFromCodeUnits(bytes);
  }

  /** Keeps bytes that are not part of a complete sequence. */
  UTF8StrToUTF16Str(text: Text): string {
    return (text ?? '').replace(/[\xc0-\xdf].|[\xe0-\xef]../gs, (sequence) => {
      const [lead = 0, ...rest] = toCodeUnits(sequence);
      const leadBits = lead & (rest.length === 1 ? 0x1f : 0x0f);
      return String.fromCharCode(
        rest.reduce((code, next) => (code << 6) | (next & 0x3f), leadBits),
      );
    });
  }

  UniCode2GBKCode(code: number): number {
    const index = isAscii(code) ? -1 : indexInTable(code);
    if (index < 0) {
      return code;
    }
    const lead = FIRST_LEAD + Math.floor(index / ROW_LENGTH);
    return (lead << 8) | (FIRST_TRAIL + (index % ROW_LENGTH));
  }

  GBKCode2UniCode(code: number): number {
    const row = (code >> 8) - FIRST_LEAD;
    const column = (code & 0xff) - FIRST_TRAIL;
    if (row < 0 || column < 0) {
      return code;
    }
    const found = GBK_CHARACTERS.charCodeAt(row * ROW_LENGTH + column);
    // Where GBK has no character, the table has a dot or a line break.
    return Number.isNaN(found) || isAscii(found) ? code : found;
  }

  isGbkText(text: string): boolean {
    return toCodeUnits(text).every((unit) => isAscii(unit) || indexInTable(unit) >= 0);
  }
}

export const charsetUtil = new CharsetUtil();
