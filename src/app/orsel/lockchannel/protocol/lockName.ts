// The names that a lock keeps, of its users and of their keys: up to 16 bytes of GBK.
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

const LENGTH = 16;

/** Why a lock can't keep this name as it is; nothing when it can. */
export function validateLockName(
  name: string,
): 'empty' | 'tooLong' | 'unknownCharacter' | undefined {
  if (name === '') {
    return 'empty';
  }
  if (charsetUtil.UTF16StrToGBKArray(name).length > LENGTH) {
    return 'tooLong';
  }
  return charsetUtil.isGbkText(name) ? undefined : 'unknownCharacter';
}

/** A name that is too long loses whole characters from its end. */
export function nameBytes(name: string): number[] {
  const bytes: number[] = [];
  for (const character of name) {
    const next = charsetUtil.UTF16StrToGBKArray(character);
    if (bytes.length + next.length > LENGTH) {
      break;
    }
    bytes.push(...next);
  }
  return hexUtils.suffixZero(bytes, LENGTH);
}
