import { hexUtils } from '@orsel/foundation/utils/hexUtils';

// The format of commands and answers, over Bluetooth and in MQTT messages:
//   5A A5 | length, 2 bytes | checksum, 2 bytes | command, 1 byte | payload
// Numbers are little-endian. The length counts all bytes after it. The checksum is the sum of the
// command and the payload.

const START_BYTES = [0x5a, 0xa5] as const;
const HEADER_LENGTH = 7;
/** Bytes that the length doesn't count: the start bytes and the length itself. */
const UNCOUNTED_LENGTH = 4;

export interface SanitizerFrame {
  readonly command: number;
  readonly payload: Uint8Array;
}

export class DamagedFrame extends Error {
  override readonly name = 'DamagedFrame';
}

export function encodeSanitizerFrame(command: number, payload: ArrayLike<number> = []): number[] {
  const body = Uint8Array.of(command, ...Array.from(payload));
  return [...START_BYTES, ...u16(body.length + 2), ...u16(checksumOf(body)), ...body];
}

/** Throws `DamagedFrame` unless `bytes` is exactly one complete frame. */
export function readSanitizerFrame(bytes: Uint8Array): SanitizerFrame {
  if (bytes.length === 0) {
    throw new DamagedFrame('handleReceiveRawData data is null ');
  }
  if (START_BYTES.some((byte, index) => bytes[index] !== byte)) {
    throw new DamagedFrame('bleRecFirstPkg data startWith not 5A、A5！');
  }
  if (bytes.length < HEADER_LENGTH || readU16(bytes, 2) !== bytes.length - UNCOUNTED_LENGTH) {
    throw new DamagedFrame('handleReceiveRawData dataLength not equal receivedDataLength');
  }
  const body = bytes.subarray(HEADER_LENGTH - 1);
  if (readU16(bytes, 4) !== checksumOf(body)) {
    throw new DamagedFrame('handleReceiveRawData sum not equal receivedSum');
  }
  return { command: body[0] ?? 0, payload: body.slice(1) };
}

const u16 = (value: number) => hexUtils.Int2Bytes(value, 2);

const readU16 = (bytes: Uint8Array, at: number) => hexUtils.ByteArr2Int(bytes.subarray(at, at + 2));

const checksumOf = (body: Uint8Array) => body.reduce((sum, byte) => sum + byte, 0) & 0xffff;
