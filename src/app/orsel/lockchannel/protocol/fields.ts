// The fields from which the payloads for the lock are made.
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { getNormalUidString } from '@orsel/foundation/utils/StringUtils';

const NAME_LENGTH = 16;

/** Each flag is one bit, the first one the lowest. */
export function bits(...flags: boolean[]): number {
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

/** A name loses whole characters from its end until its GBK form has at most `limit` bytes. */
export function nameBytes(name: string, limit = NAME_LENGTH): number[] {
  const bytes: number[] = [];
  for (const character of name) {
    const next = charsetUtil.UTF16StrToGBKArray(character);
    if (bytes.length + next.length > limit) {
      break;
    }
    bytes.push(...next);
  }
  return hexUtils.suffixZero(bytes, NAME_LENGTH);
}
