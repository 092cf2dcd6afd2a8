import { hexUtils } from '@orsel/foundation/utils/hexUtils';

// How the app and a sanitizer talk, over Bluetooth and inside the messages through the cloud:
//   5A A5 | length, 2 bytes | checksum, 2 bytes | command | payload
// Numbers are little-endian. The length counts what stands behind it; the checksum is the sum of the
// command and the payload.

const START = [0x5a, 0xa5] as const;
const HEADER = 7;
/** The start and the length itself are not counted. */
const UNCOUNTED = 4;

export interface SanitizerFrame {
  readonly command: number;
  readonly payload: Uint8Array;
}

export class DamagedFrame extends Error {
  override readonly name = 'DamagedFrame';
}

export function sanitizerFrame(command: number, payload: ArrayLike<number> = []): number[] {
  const body = Uint8Array.of(command, ...Array.from(payload));
  return [...START, ...u16(body.length + 2), ...u16(sumOf(body)), ...body];
}

/** Expects one whole frame: they are neither joined nor split. Fails with `DamagedFrame`. */
export function readSanitizerFrame(bytes: Uint8Array): SanitizerFrame {
  if (bytes.length === 0) {
    throw new DamagedFrame('handleReceiveRawData data is null ');
  }
  if (START.some((byte, index) => bytes[index] !== byte)) {
    throw new DamagedFrame('bleRecFirstPkg data startWith not 5A、A5！');
  }
  if (bytes.length < HEADER || numberAt(bytes, 2) !== bytes.length - UNCOUNTED) {
    throw new DamagedFrame('handleReceiveRawData dataLength not equal receivedDataLength');
  }
  const body = bytes.subarray(HEADER - 1);
  if (numberAt(bytes, 4) !== sumOf(body)) {
    throw new DamagedFrame('handleReceiveRawData sum not equal receivedSum');
  }
  return { command: body[0] ?? 0, payload: body.slice(1) };
}

const u16 = (value: number) => hexUtils.Int2Bytes(value, 2);

const numberAt = (bytes: Uint8Array, at: number) =>
  hexUtils.ByteArr2Int(bytes.subarray(at, at + 2));

const sumOf = (body: Uint8Array) => body.reduce((sum, byte) => sum + byte, 0) & 0xffff;
