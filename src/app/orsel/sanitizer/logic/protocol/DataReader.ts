import { hexUtils } from '@orsel/foundation/utils/hexUtils';

/**
 * Reads what a sanitizer tells field by field. Older firmware tells less: what lies beyond the end
 * reads as 0 or as an empty text, and a field that the end cuts is made of what there is.
 */
export class DataReader {
  private at = 0;

  constructor(private readonly bytes: Uint8Array) {}

  get length(): number {
    return this.bytes.length;
  }

  get left(): number {
    return this.bytes.length - this.at;
  }

  take(count: number): Uint8Array {
    const taken = this.bytes.slice(this.at, this.at + count);
    this.at += taken.length;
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

  /** The bytes in decimal, joined by points. */
  dotted(count: number): string {
    return this.take(count).join('.');
  }

  /** A zero ends a text that is shorter than its field. */
  text(count: number): string {
    const field = this.take(count);
    const end = field.indexOf(0);
    return utf8(end < 0 ? field : field.subarray(0, end));
  }

  /** The whole field, zeros included. */
  rawText(count: number): string {
    return utf8(this.take(count));
  }

  /** All that is left as records of one length; the last one may be cut. */
  records<Record>(length: number, read: (record: DataReader) => Record): Record[] {
    const records: Record[] = [];
    while (this.left > 0) {
      records.push(read(new DataReader(this.take(length))));
    }
    return records;
  }
}

const utf8 = (bytes: Uint8Array) => (bytes.length > 0 ? hexUtils.bytesToStringUTF8(bytes) : '');
