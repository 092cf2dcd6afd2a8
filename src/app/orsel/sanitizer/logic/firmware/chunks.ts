import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { isSmallScreen } from '@orsel/foundation/screen/ScreenUtils';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { BleConstant as ble } from '../BleConstant';

// A file travels to the sanitizer in pieces: one that announces it, and its bytes in numbered stretches.

/** A command's whole content; the sanitizer answers with its first two fields. */
export interface FirmwareChunk {
  /** START_PACKAGE, MIDDLE_PACKAGE or FINALLY_PACKAGE. */
  readonly pageType: number;
  /** The number of the file for the first piece, else that of the stretch. */
  readonly tag: number;
  readonly data: readonly number[];
}

/** As iOS names them. */
const slowPhones: readonly string[] = [
  ...['iPhone5', 'iPhone5c', 'iPhone5s', 'iPhone6Plus', 'iPhone6'],
  ...['iPhone6s', 'iPhone6sPlus', 'iPhoneSE', 'iPhone7', 'iPhone7 Plus'],
];

/** Bytes of the file in one piece. */
export async function getChunkSize(): Promise<number> {
  const isSlow = isiOS()
    ? slowPhones.includes(await new SystemManager().getProducer())
    : isSmallScreen();
  return isSlow ? ble.EVERY_SIZE_SMALL : ble.EVERY_SIZE;
}

/** Of a file with this length. */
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
  const sum = file.reduce((total, byte) => total + byte, 0);
  const announcement = [...u32(file.length), ...u32(sum)];
  const count = countChunks(file.length, size) - 1;
  return [
    createChunk(ble.START_PACKAGE, fileIndex, announcement),
    ...Array.from({ length: count }, (_, tag) =>
      createChunk(
        tag === count - 1 ? ble.FINALLY_PACKAGE : ble.MIDDLE_PACKAGE,
        tag,
        file.subarray(tag * size, (tag + 1) * size),
      ),
    ),
  ];
}

/**
 * With which piece a file goes on of which the sanitizer has `offset` bytes: past the last one when it has
 * all. Bytes that end within a piece were left by a phone with pieces of another size. To begin with the
 * next whole one would leave a hole, so the file starts anew.
 */
export function nextChunkIndex(offset: number, length: number, size: number): number {
  if (offset === length) {
    return countChunks(length, size);
  }
  return offset < length && offset % size === 0 ? offset / size + 1 : 0;
}
