import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import type { StringKey } from '@orsel/i18n/strings';

/** Limits for a name, and the text keys of the errors. */
export interface NameRules {
  readonly maxLength: number;
  readonly empty: StringKey;
  readonly tooLong: StringKey;
  readonly invalid: StringKey;
  /** The lock stores the name in GBK encoding. */
  readonly isGbkOnly?: true;
  /** Allows names that consist of spaces only. */
  readonly canBeBlank?: true;
}

export const deviceNameRules: NameRules = {
  maxLength: 20,
  empty: 'editInfoPage.deviceNameIsEmpty',
  tooLong: 'editInfoPage.deviceNameLengthTooBig',
  invalid: 'editInfoPage.deviceNameIsError',
};

export const nicknameRules: NameRules = {
  maxLength: 20,
  empty: 'editInfoPage.nicknameIsEmpty',
  tooLong: 'editInfoPage.nicknameLengthTooBig',
  invalid: 'editInfoPage.nicknameIsError',
};

/** Locks store a name in 16 bytes, which is enough for eight Chinese characters in GBK. */
export const lockUserNameRules: NameRules = {
  ...nicknameRules,
  maxLength: 8,
  tooLong: 'editInfoPage.nicknameLengthTooBig2',
  isGbkOnly: true,
};

export const invitedUserNameRules: NameRules = {
  maxLength: lockUserNameRules.maxLength,
  empty: 'generalLockAddLockUserPage.userNameError',
  tooLong: 'generalLockAddLockUserPage.userNameLengthError',
  invalid: 'generalLockAddLockUserPage.userNameFormatError',
  isGbkOnly: true,
  canBeBlank: true,
};

/**
 * All names are limited to the characters that locks can display: ASCII, Chinese, five full-width punctuation
 * marks and white space, but no accented letters or emoji.
 */
const VALID_CHARACTERS = /^[ -~\u4E00-\u9FA5\u3400-\u4DBF\uF900-\uFAFF，。？（）\s]*$/;

/** Replaces the smart punctuation of iPhone keyboards, which locks can't display. */
export const replaceSmartPunctuation = (text: string) =>
  text
    .replace(/[‘’‚]/g, "'")
    .replace(/[“”„«»]/g, '"')
    .replace(/—/g, '--');

/** Removes the trailing space that phones add to suggested names, but only if the name is too long. */
export const trimIfTooLong = (name: string, { maxLength }: NameRules) =>
  name.length > maxLength ? name.trimEnd() : name;

/** Returns the text key of the error, or undefined if the name is valid. */
export function validateName(name: string, rules: NameRules): StringKey | undefined {
  if ((rules.canBeBlank ? name : name.trim()) === '') {
    return rules.empty;
  }
  if (name.length > rules.maxLength) {
    return rules.tooLong;
  }
  const isValid = VALID_CHARACTERS.test(name) && (!rules.isGbkOnly || charsetUtil.isGbkText(name));
  return isValid ? undefined : rules.invalid;
}
