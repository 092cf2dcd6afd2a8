import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { isSmallScreen } from '@orsel/foundation/screen/ScreenUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { BleConstant as ble } from '../BleConstant';

// Splits firmware files into chunks: first a header with length and checksum, then the numbered data chunks.

/** The sanitizer confirms a chunk by repeating `pageType` and `tag`. */
export interface FirmwareChunk {
  /** The type of the chunk: `START_PACKAGE`, `MIDDLE_PACKAGE` or `FINALLY_PACKAGE`. */
  readonly pageType: number;
  /** In a header, the index of the file. Data chunks are numbered from 0. */
  readonly tag: number;
  /** The payload of the command, including `pageType` and `tag`. */
  readonly data: readonly number[];
}

/** Values of `getProducer`, which returns the phone's model on iOS. */
const slowPhones: readonly string[] = [
  ...['iPhone5', 'iPhone5c', 'iPhone5s', 'iPhone6Plus', 'iPhone6'],
  ...['iPhone6s', 'iPhone6sPlus', 'iPhoneSE', 'iPhone7', 'iPhone7 Plus'],
];

/** Bytes of firmware per chunk. On Android, a small screen indicates a slow phone. */
export async function getChunkSize(): Promise<number> {
  const isSlow = isiOS()
    ? slowPhones.includes(await new SystemManager().getProducer())
    : isSmallScreen();
  return isSlow ? ble.EVERY_SIZE_SMALL : ble.EVERY_SIZE;
}

/** Includes the header. */
export const countChunks = (length: number, size: number) => Math.ceil(length / size) + 1;

const u16 = (value: number) => hexUtils.Int2Bytes(value, 2);
const u32 = (value: number) => hexUtils.Int2Bytes(value, 4);

const createChunk = (pageType: number, tag: number, content: Iterable<number>): FirmwareChunk => ({
  pageType,
  tag,
  data: [pageType, ...u16(tag), ...content],
});

export function splitIntoChunks(
  file: Uint8Array,
  fileIndex: number,
  size: number,
): FirmwareChunk[] {
  const checksum = file.reduce((total, byte) => total + byte, 0);
  const header = [...u32(file.length), ...u32(checksum)];
  const dataChunkCount = countChunks(file.length, size) - 1;
  return [
    createChunk(ble.START_PACKAGE, fileIndex, header),
    ...Array.from({ length: dataChunkCount }, (_, tag) =>
      createChunk(
        tag === dataChunkCount - 1 ? ble.FINALLY_PACKAGE : ble.MIDDLE_PACKAGE,
        tag,
        file.subarray(tag * size, (tag + 1) * size),
      ),
    ),
  ];
}

/**
 * Returns the index of the next chunk to send when the sanitizer has the header (chunk 0) and `offset` bytes
 * of a file. If no chunk ends at `offset`, returns 0 to start the file again: another phone may have sent
 * chunks of another size.
 */
export function nextChunkIndex(offset: number, length: number, size: number): number {
  if (offset === length) {
    return countChunks(length, size);
  }
  return offset < length && offset % size === 0 ? offset / size + 1 : 0;
}
