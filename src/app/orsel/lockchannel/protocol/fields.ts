// The fields from which the payloads for the lock are made.
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';

/** Each flag is one bit, the first one the lowest. */
export function packBits(...flags: boolean[]): number {
  return flags.reduce((byte, flag, bit) => byte | (Number(flag) << bit), 0);
}

export const hasBit = (byte: number, bit: number) => (byte & (1 << bit)) !== 0;

export const withBit = (byte: number, bit: number, on: boolean) =>
  on ? byte | (1 << bit) : byte & ~(1 << bit);

export const u16Bytes = (value: number) => hexUtils.Int2Bytes(value, 2);

/** A serial or an id of 16 hex digits; zeros for none. */
export function uidBytes(uid: string | null | undefined): number[] {
  return hexUtils.suffixZero(hexUtils.hex2Bytes(getNormalUidString(uid ?? '')) ?? [], 8);
}
