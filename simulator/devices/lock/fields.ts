// Encodes and decodes the fields of lock messages. Numbers are little-endian.
import { TextDecoder } from 'node:util';
import { encodeGbk } from '../../keys/gbk';

export function u16(value: number): Buffer {
  const field = Buffer.alloc(2);
  field.writeUInt16LE(value);
  return field;
}

/** Each number becomes one byte. */
export const concatFields = (...parts: (number | Uint8Array)[]): Buffer =>
  Buffer.concat(parts.map((part) => (typeof part === 'number' ? Buffer.of(part) : part)));

/** Serials and IDs are sent in reverse byte order. */
export const encodeId = (id: string) => Buffer.from(id, 'hex').reverse();

export const decodeId = (field: Uint8Array) =>
  Buffer.from(field).reverse().toString('hex').toUpperCase();

export const encodeName = (name: string, length = 16) =>
  Buffer.concat([encodeGbk(name), Buffer.alloc(length)]).subarray(0, length);

export function decodeName(field: Uint8Array): string {
  const end = field.indexOf(0);
  return new TextDecoder('gbk').decode(end < 0 ? field : field.subarray(0, end));
}

/** `time`: a timestamp whose UTC fields show the local time. Locks count days and months from 0. */
export function encodeClock(time: number): Buffer {
  const date = new Date(time);
  return concatFields(
    date.getUTCSeconds(),
    date.getUTCMinutes(),
    date.getUTCHours(),
    date.getUTCDate() - 1,
    date.getUTCMonth(),
    u16(date.getUTCFullYear()),
  );
}

/** Returns NaN for an invalid date or time. */
export function decodeClock(field: Buffer): number {
  const [second = 0, minute = 0, hour = 0, day = 0, month = 0] = field;
  const time = Date.UTC(field.readUInt16LE(5), month, day + 1, hour, minute, second);
  return encodeClock(time).equals(field) ? time : Number.NaN;
}

/**
 * `hours`: whole hours east of UTC. Bits 3 to 6 contain the number of hours. Bit 7 is set for zones west of
 * UTC.
 */
export const encodeZone = (hours: number) => Math.abs(hours) * 8 + (hours < 0 ? 128 : 0);

export const decodeZone = (field: number) =>
  field >= 128 ? -Math.floor((field - 128) / 8) : Math.floor(field / 8);
