import { Log_W } from '../log/Log';
import { charsetUtil } from './charsetUtil';
import { textFromCodeUnits, toCodeUnits } from './codeUnits';

type Text = string | null | undefined;

/** Bytes from the native layer may be signed: -1 stands for 255. What is made here is 0 to 255. */
type Bytes = ArrayLike<number>;

/** Converts between bytes, numbers and texts as locks and sanitizers write them: little-endian. */
class HexUtils {
  /** Null for an odd number of digits. */
  hex2Bytes(hex: string): number[] | null {
    if (hex.length % 2 !== 0) {
      return null;
    }
    return (hex.match(/../gs) ?? []).map((pair) => Number.parseInt(pair, 16) & 0xff);
  }

  /** Upper case. Without padding a byte below 16 is written with one digit. */
  bytes2HexString(bytes: Bytes, padded = true): string {
    const digits = Array.from(bytes, (byte) =>
      (byte < 0 ? byte + 256 : byte).toString(16).padStart(padded ? 2 : 1, '0'),
    );
    return digits.join('').toUpperCase();
  }

  /** Signed, so four bytes may give a negative number; bytes beyond the fourth do not count. */
  ByteArr2Int(bytes: Bytes): number {
    return Array.from(bytes)
      .slice(0, 4)
      .reduce((sum, byte, index) => sum | ((byte & 0xff) << (8 * index)), 0);
  }

  /** Takes the byte or a list of just that byte; a missing one reads as 0. */
  Byte2Int(value: number | Bytes | undefined): number {
    return ((typeof value === 'object' ? value[0] : value) ?? 0) & 0xff;
  }

  /** The low bytes of a non-negative whole number. */
  Int2Bytes(value: number, count: number): number[] {
    return Array.from({ length: count }, (_, index) => Math.floor(value / 256 ** index) & 0xff);
  }

  Int2Byte(value: number): number {
    return value & 0xff;
  }

  /** One element for each character, which is expected to be a byte. */
  stringToBytes(text: Text): number[] {
    if (!text) {
      Log_W('stringToBytes data is err！');
    }
    return toCodeUnits(text ?? '');
  }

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

  /** Cut to the length, through a character if need be, or filled up with zeros. */
  utf8StringToBytesByLength(text: Text, length: number): number[] {
    return this.suffixZero(this.stringToBytesUTF8(text).slice(0, length), length);
  }

  /** The bytes before the terminating zero. A zero in first place does not end a name. */
  getNormalName(bytes: Bytes): number[] {
    const name = Array.from(bytes);
    const end = name.indexOf(0, 1);
    return end < 0 ? name : name.slice(0, end);
  }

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

  /** Lower case; a group of four that is not made of binary digits is left out. */
  binToHex(digits: string): string {
    const whole = digits.padStart(Math.ceil(digits.length / 4) * 4, '0');
    const groups = (whole.match(/.{4}/gs) ?? []).filter((group) => /^[01]{4}$/.test(group));
    return groups.map((group) => Number.parseInt(group, 2).toString(16)).join('');
  }

  /** Characters that are not hex digits are left out. */
  hexToBin(hex: string): string {
    const digits = hex.match(/[0-9a-f]/gi) ?? [];
    return digits.map((digit) => Number.parseInt(digit, 16).toString(2).padStart(4, '0')).join('');
  }

  /** Lengthens the given list itself; callers go on using it. */
  suffixZero(bytes: number[] | undefined, length: number): number[] {
    const filled = bytes ?? [];
    while (filled.length < length) {
      filled.push(0);
    }
    return filled;
  }
}

export const hexUtils = new HexUtils();
