import { textFromCodeUnits, toCodeUnits } from './codeUnits';
import { GBK_CHARACTERS } from './gbkCharacters.generated';

type Text = string | null | undefined;

const FIRST_LEAD = 0x81;
const FIRST_TRAIL = 0x40;
const ROW_LENGTH = 0xc0;

const isAscii = (code: number) => code <= 0x7f;

/** Names are short, so searching the table costs less than turning it round once. */
const indexInTable = (code: number) => GBK_CHARACTERS.indexOf(String.fromCharCode(code));

/**
 * Converts texts to and from GBK, in which locks keep the names of their users and keys, and to and
 * from UTF-8 held one character per byte.
 *
 * What GBK lacks passes as its own code and damages the name: ask `isGbkText` before a name is sent.
 */
export class CharsetUtil {
  UTF16StrToGBKArray(text: Text): number[] {
    return toCodeUnits(text ?? '').flatMap((unit) => {
      const code = this.UniCode2GBKCode(unit);
      return code > 0xff ? [code >> 8, code & 0xff] : [code];
    });
  }

  /** A last character that has lost its second byte, as in a name cut by bytes, is dropped. */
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

  UTF16StrToGBKStr(text: Text): string {
    return textFromCodeUnits(this.UTF16StrToGBKArray(text));
  }

  GBKStrToUTF16Str(text: Text): string {
    return this.GBKArrayToUTF16Str(toCodeUnits(text ?? ''));
  }

  /** Each half of a surrogate pair becomes three bytes of its own, unlike in standard UTF-8. */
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

  /** What is no whole sequence of two or three bytes stays as it is. */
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
    const place = isAscii(code) ? -1 : indexInTable(code);
    if (place < 0) {
      return code;
    }
    const lead = FIRST_LEAD + Math.floor(place / ROW_LENGTH);
    return (lead << 8) | (FIRST_TRAIL + (place % ROW_LENGTH));
  }

  GBKCode2UniCode(code: number): number {
    const row = (code >> 8) - FIRST_LEAD;
    const column = (code & 0xff) - FIRST_TRAIL;
    if (row < 0 || column < 0) {
      return code;
    }
    const found = GBK_CHARACTERS.charCodeAt(row * ROW_LENGTH + column);
    return Number.isNaN(found) || isAscii(found) ? code : found;
  }

  /** Whether GBK holds every character of the text, so that it comes back as it was. */
  isGbkText(text: string): boolean {
    return toCodeUnits(text).every((unit) => isAscii(unit) || indexInTable(unit) >= 0);
  }
}

export const charsetUtil = new CharsetUtil();
