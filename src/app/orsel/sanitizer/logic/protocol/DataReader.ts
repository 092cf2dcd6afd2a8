import { hexUtils } from '@orsel/foundation/utils/hexUtils';

/**
 * Reads the fields of a sanitizer's answer in sequence. Older firmware sends fewer fields: a missing field is
 * read as 0 or as an empty text, and a truncated one from the bytes that are there.
 */
export class DataReader {
  private position = 0;

  constructor(private readonly bytes: Uint8Array) {}

  get length(): number {
    return this.bytes.length;
  }

  get remaining(): number {
    return this.bytes.length - this.position;
  }

  take(count: number): Uint8Array {
    const taken = this.bytes.slice(this.position, this.position + count);
    this.position += taken.length;
    return taken;
  }

  u8(): number {
    return hexUtils.Byte2Int(this.take(1));
  }

  u16(): number {
    return hexUtils.ByteArr2Int(this.take(2));
  }

  u32(): number {
    return this.i32() >>> 0;
  }

  i32(): number {
    return hexUtils.ByteArr2Int(this.take(4));
  }

  /** Upper case. */
  hex(count: number): string {
    return hexUtils.bytes2HexString(this.take(count));
  }

  /** Decimal bytes with dots, such as `1.2.3`. */
  dotted(count: number): string {
    return this.take(count).join('.');
  }

  /** UTF-8. A text that is shorter than its field ends with a zero byte. */
  text(count: number): string {
    const field = this.take(count);
    const end = field.indexOf(0);
    return utf8(end < 0 ? field : field.subarray(0, end));
  }

  /** The whole field, including zero bytes. */
  rawText(count: number): string {
    return utf8(this.take(count));
  }

  /** Reads all remaining bytes as records of `length` bytes. The last record may be truncated. */
  records<Item>(length: number, read: (record: DataReader) => Item): Item[] {
    const records: Item[] = [];
    while (this.remaining > 0) {
      records.push(read(new DataReader(this.take(length))));
    }
    return records;
  }
}

const utf8 = (bytes: Uint8Array) => (bytes.length > 0 ? hexUtils.bytesToStringUTF8(bytes) : '');
