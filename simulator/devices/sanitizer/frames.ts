// A frame contains 5A A5, length, checksum, command and content. The length includes the two checksum bytes.
import { concatFields, u16 } from '../lock/fields';

const startMarker = Buffer.from([0x5a, 0xa5]);

const checksum = (body: Uint8Array) => body.reduce((sum, byte) => sum + byte, 0) % 0x10000;

export function encodeFrame(command: number, content: Uint8Array): Buffer {
  const body = concatFields(command, content);
  return concatFields(startMarker, u16(body.length + 2), u16(checksum(body)), body);
}

export function decodeFrame(frame: Buffer): { command: number; content: Buffer } {
  const body = frame.subarray(6);
  const isWhole =
    frame.length >= 7 &&
    frame.subarray(0, 2).equals(startMarker) &&
    frame.readUInt16LE(2) === body.length + 2 &&
    frame.readUInt16LE(4) === checksum(body);
  if (!isWhole) {
    throw new Error(`${frame.length} bytes aren't a valid frame`);
  }
  return { command: body.readUInt8(0), content: body.subarray(1) };
}
