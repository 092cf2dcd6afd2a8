import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { getTimeXone } from '@orsel/foundation/utils/DateTimeUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';
import { timeFromClock } from './lockClock';

export class PayloadTooShort extends Error {
  override readonly name = 'PayloadTooShort';
}

/** Reads the payload of a message field by field. Numbers are little-endian. */
export class PayloadReader {
  private position = 0;
  private isRefusal = false;

  constructor(private readonly bytes: Uint8Array) {}

  get remaining(): number {
    return this.bytes.length - this.position;
  }

  /**
   * Reads the result code at the start of an answer; 0 means success. After an error code the lock may omit
   * the other fields, which then read as zeros.
   */
  retCode(): number {
    const code = this.u16();
    this.isRefusal = code !== 0;
    return code;
  }

  readBytes(count: number): Uint8Array {
    if (count > this.remaining && !this.isRefusal) {
      throw new PayloadTooShort(`${count} bytes wanted, ${this.remaining} left`);
    }
    const taken = new Uint8Array(count);
    taken.set(this.readUpTo(count));
    return taken;
  }

  /** Like `readBytes`, but returns fewer bytes if the payload is too short. */
  readUpTo(count: number): Uint8Array {
    const taken = this.bytes.slice(this.position, this.position + count);
    this.position += taken.length;
    return taken;
  }

  skip(count: number): this {
    this.readBytes(count);
    return this;
  }

  u8(): number {
    return hexUtils.Byte2Int(this.readBytes(1));
  }

  u16(): number {
    return hexUtils.ByteArr2Int(this.readBytes(2));
  }

  u32(): number {
    return hexUtils.ByteArr2Int(this.readBytes(4)) >>> 0;
  }

  restAsNumber(): number {
    return hexUtils.ByteArr2Int(this.readUpTo(this.remaining)) >>> 0;
  }

  /**
   * Reads a lock's serial number, a key ID or a certificate ID: 16 hex digits. The payload contains the bytes
   * in reverse order.
   */
  uid(): string {
    return getNormalUidString(hexUtils.bytes2HexString(this.readBytes(8)));
  }

  /** Reads a GBK text that is padded with zeros. */
  name(length = 16): string {
    const field = this.readBytes(length);
    const end = field.indexOf(0);
    return charsetUtil.GBKArrayToUTF16Str(end < 0 ? field : field.subarray(0, end));
  }

  gbk(length: number): string {
    return charsetUtil.GBKArrayToUTF16Str(this.readUpTo(length));
  }

  utf8(length: number): string {
    const text = this.readUpTo(length);
    return text.length > 0 ? hexUtils.bytesToStringUTF8(text) : '';
  }

  clock(): number {
    return timeFromClock(this.readBytes(7));
  }

  /** Reads a time zone in hours east of UTC. */
  zone(): number {
    return getTimeXone(this.u8());
  }

  /** Reads all remaining records. Ignores an incomplete one at the end. */
  records<Record>(length: number, read: (record: PayloadReader) => Record): Record[] {
    const records: Record[] = [];
    while (this.remaining >= length) {
      records.push(read(new PayloadReader(this.readBytes(length))));
    }
    return records;
  }
}
