import { Log_W } from '../log/Log';
import { charsetUtil } from './charsetUtil';
import { textFromCodeUnits, toCodeUnits } from './codeUnits';

type Text = string | null | undefined;

/** Bytes from native modules may be signed: -1 is the same as 255. `HexUtils` returns unsigned ones. */
type Bytes = ArrayLike<number>;

/**
 * Converts between bytes, numbers and texts. Numbers are little-endian, as in the protocols of locks and
 * sanitizers.
 */
class HexUtils {
  /** Returns null if the number of digits is odd. */
  hex2Bytes(hex: string): number[] | null {
    if (hex.length % 2 !== 0) {
      return null;
    }
    return (hex.match(/../gs) ?? []).map((pair) => Number.parseInt(pair, 16) & 0xff);
  }

  /** Returns upper-case digits. Without padding, a byte below 16 has one digit. */
  bytes2HexString(bytes: Bytes, padded = true): string {
    const digits = Array.from(bytes, (byte) =>
      (byte < 0 ? byte + 256 : byte).toString(16).padStart(padded ? 2 : 1, '0'),
    );
    return digits.join('').toUpperCase();
  }

  /** Returns a signed 32-bit integer. Ignores bytes after the fourth. */
  ByteArr2Int(bytes: Bytes): number {
    return Array.from(bytes)
      .slice(0, 4)
      .reduce((sum, byte, index) => sum | ((byte & 0xff) << (8 * index)), 0);
  }

  /** Accepts a byte or an array with one byte. Returns 0 if it is missing. */
  Byte2Int(value: number | Bytes | undefined): number {
    return ((typeof value === 'object' ? value[0] : value) ?? 0) & 0xff;
  }

  /** Returns the lowest bytes of a non-negative integer. */
  Int2Bytes(value: number, count: number): number[] {
    return Array.from({ length: count }, (_, index) => Math.floor(value / 256 ** index) & 0xff);
  }

  Int2Byte(value: number): number {
    return value & 0xff;
  }

  /** Returns one byte per character, so the text must not contain characters above 255. */
  stringToBytes(text: Text): number[] {
    if (!text) {
      Log_W('stringToBytes data is err！');
    }
    return toCodeUnits(text ?? '');
  }

  /** Returns one character per byte. For UTF-8, use `bytesToStringUTF8`. */
  bytesToString(bytes: Bytes | null | undefined): string {
    if (!bytes?.length) {
      Log_W('bytesToString bytes is err！');
    }
    return textFromCodeUnits(bytes ?? []);
  }

  stringToBytesUTF8(text: Text): number[] {
    if (!text) {
      Log_W('stringToBytesUTF8 data is err！');
    }
    return Array.from(new TextEncoder().encode(text ?? ''));
  }

  bytesToStringUTF8(bytes: Bytes | null | undefined): string {
    if (!bytes?.length) {
      Log_W('bytesToStringUTF8 bytes is err！');
    }
    return new TextDecoder('utf-8', { ignoreBOM: true }).decode(Uint8Array.from(bytes ?? []));
  }

  /** Cuts the text to this number of bytes, even within a character, or pads it with zeros. */
  utf8StringToBytesByLength(text: Text, length: number): number[] {
    return this.suffixZero(this.stringToBytesUTF8(text).slice(0, length), length);
  }

  /**
   * Returns the part of a name before its terminating zero byte. Always keeps the first byte, even if it is
   * zero, so callers must recognize an empty name themselves.
   */
  getNormalName(bytes: Bytes): number[] {
    const name = Array.from(bytes);
    const end = name.indexOf(0, 1);
    return end < 0 ? name : name.slice(0, end);
  }

  /** Decodes a name that ends with a zero byte. */
  byteArrayToUtf8String(bytes: Bytes | null | undefined): string | undefined {
    if (!bytes?.length) {
      Log_W('byteArrayToUtf8String1 bytes is err Marketable');
      return undefined;
    }
    return this.bytesToStringUTF8(this.getNormalName(bytes));
  }

  bytesToStringGBK(bytes: Bytes): string {
    return charsetUtil.GBKArrayToUTF16Str(bytes);
  }

  /** Converts binary digits to lower-case hex digits. */
  binToHex(digits: string): string {
    const padded = digits.padStart(Math.ceil(digits.length / 4) * 4, '0');
    const groups = (padded.match(/.{4}/gs) ?? []).filter((group) => /^[01]{4}$/.test(group));
    return groups.map((group) => Number.parseInt(group, 2).toString(16)).join('');
  }

  /** Converts hex digits to binary digits. */
  hexToBin(hex: string): string {
    const digits = hex.match(/[0-9a-f]/gi) ?? [];
    return digits.map((digit) => Number.parseInt(digit, 16).toString(2).padStart(4, '0')).join('');
  }

  /** Pads the given array itself. */
  suffixZero(bytes: number[] | undefined, length: number): number[] {
    const filled = bytes ?? [];
    while (filled.length < length) {
      filled.push(0);
    }
    return filled;
  }
}

export const hexUtils = new HexUtils();
