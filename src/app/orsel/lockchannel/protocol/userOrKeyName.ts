// Names of lock users and keys have up to 16 bytes in GBK.
import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';

const NAME_LENGTH = 16;

export function validateUserOrKeyName(
  name: string,
): 'empty' | 'tooLong' | 'unknownCharacter' | undefined {
  if (name === '') {
    return 'empty';
  }
  if (charsetUtil.UTF16StrToGBKArray(name).length > NAME_LENGTH) {
    return 'tooLong';
  }
  return charsetUtil.isGbkText(name) ? undefined : 'unknownCharacter';
}

/** Cuts off names that are too long, but never within a character. */
export function nameBytes(name: string): number[] {
  const bytes: number[] = [];
  for (const character of name) {
    const next = charsetUtil.UTF16StrToGBKArray(character);
    if (bytes.length + next.length > NAME_LENGTH) {
      break;
    }
    bytes.push(...next);
  }
  return hexUtils.suffixZero(bytes, NAME_LENGTH);
}
