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
  private at = 0;
  private refused = false;

  constructor(private readonly bytes: Uint8Array) {}

  get remaining(): number {
    return this.bytes.length - this.at;
  }

  /**
   * The result code with which an answer begins, 0 for success. A lock that refuses may leave out
   * the rest of the answer, which then reads as zeros.
   */
  retCode(): number {
    const code = this.u16();
    this.refused = code !== 0;
    return code;
  }

  readBytes(count: number): Uint8Array {
    if (count > this.remaining && !this.refused) {
      throw new PayloadTooShort(`${count} bytes wanted, ${this.remaining} left`);
    }
    const taken = new Uint8Array(count);
    taken.set(this.readUpTo(count));
    return taken;
  }

  /** Fewer where the payload ends. */
  readUpTo(count: number): Uint8Array {
    const taken = this.bytes.slice(this.at, this.at + count);
    this.at += taken.length;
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

  /** All that is left as one number. */
  restAsNumber(): number {
    return hexUtils.ByteArr2Int(this.readUpTo(this.remaining)) >>> 0;
  }

  /** The serial of a lock, the id of a key or of a certificate: 16 hex digits. */
  uid(): string {
    return getNormalUidString(hexUtils.bytes2HexString(this.readBytes(8)));
  }

  /** A GBK text that a zero ends if it is shorter than its field. */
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

  /** Whole hours east of UTC. */
  zone(): number {
    return getTimeXone(this.u8());
  }

  /** As many whole records as are left. */
  records<Record>(length: number, read: (record: PayloadReader) => Record): Record[] {
    const records: Record[] = [];
    while (this.remaining >= length) {
      records.push(read(new PayloadReader(this.readBytes(length))));
    }
    return records;
  }
}
