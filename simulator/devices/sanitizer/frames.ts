// The sanitizer's own reading and writing: 5A A5, length, checksum, command, content.
import { concatFields, u16 } from '../lock/fields';

const start = Buffer.from([0x5a, 0xa5]);

const checksum = (body: Uint8Array) => body.reduce((sum, byte) => sum + byte, 0) % 0x10000;

export function encodeFrame(command: number, content: Uint8Array): Buffer {
  const body = concatFields(command, content);
  return concatFields(start, u16(body.length + 2), u16(checksum(body)), body);
}

/** Fails for what is no whole frame: the app never sends that. */
export function decodeFrame(frame: Buffer): { command: number; content: Buffer } {
  const body = frame.subarray(6);
  const isWhole =
    frame.length >= 7 &&
    frame.subarray(0, 2).equals(start) &&
    frame.readUInt16LE(2) === body.length + 2 &&
    frame.readUInt16LE(4) === checksum(body);
  if (!isWhole) {
    throw new Error(`${frame.length} bytes are no frame`);
  }
  return { command: body.readUInt8(0), content: body.subarray(1) };
}
