// Encodes and decodes single fields of lock payloads.
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';

/** The first flag becomes the lowest bit. */
export function packBits(...flags: boolean[]): number {
  return flags.reduce((byte, flag, bit) => byte | (Number(flag) << bit), 0);
}

export const hasBit = (byte: number, bit: number) => (byte & (1 << bit)) !== 0;

export const withBit = (byte: number, bit: number, on: boolean) =>
  on ? byte | (1 << bit) : byte & ~(1 << bit);

export const u16Bytes = (value: number) => hexUtils.Int2Bytes(value, 2);

/** Encodes a serial number or ID of 16 hex digits, in reverse byte order. Null becomes zeros. */
export function uidBytes(uid: string | null | undefined): number[] {
  return hexUtils.suffixZero(hexUtils.hex2Bytes(getNormalUidString(uid ?? '')) ?? [], 8);
}
