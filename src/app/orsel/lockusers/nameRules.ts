import { charsetUtil } from '@orsel/foundation/utils/charsetUtil';
import type { StringKey } from '@orsel/i18n/strings';

/** How long a name may be, and what the user hears about one that can't be. */
export interface NameRules {
  readonly maxLength: number;
  readonly empty: StringKey;
  readonly tooLong: StringKey;
  readonly invalid: StringKey;
  /** The lock itself keeps the name, in GBK. */
  readonly isGbkOnly?: true;
  /** Blanks alone are a name. */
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

/** A lock has little room for its users' names. */
export const lockUserNameRules: NameRules = {
  ...nicknameRules,
  maxLength: 8,
  tooLong: 'editInfoPage.nicknameLengthTooBig2',
  isGbkOnly: true,
};

/** That of somebody whom the lock is to take over. */
export const newLockUserNameRules: NameRules = {
  maxLength: lockUserNameRules.maxLength,
  empty: 'generalLockAddLockUserPage.userNameError',
  tooLong: 'generalLockAddLockUserPage.userNameLengthError',
  invalid: 'generalLockAddLockUserPage.userNameFormatError',
  isGbkOnly: true,
  canBeBlank: true,
};

/**
 * What locks can show: ASCII, Chinese, five full-width marks and white space, but no letters with
 * accents and no emoji.
 */
const VALID = /^[ -~\u4E00-\u9FA5\u3400-\u4DBF\uF900-\uFAFF，。？（）\s]*$/;

/** An iPhone changes marks that somebody types, by the keyboard's language, and no lock can show them so. */
export const straightenQuotes = (text: string) =>
  text
    .replace(/[‘’‚]/g, "'")
    .replace(/[“”„«»]/g, '"')
    .replace(/—/g, '--');

/** Removes a trailing blank from a name that is too long: phones add one to the names they suggest. */
export const trimSuggestion = (name: string, { maxLength }: NameRules) =>
  name.length > maxLength ? name.trimEnd() : name;

/** Undefined for a name that may be. */
export function validateName(name: string, rules: NameRules): StringKey | undefined {
  if ((rules.canBeBlank ? name : name.trim()) === '') {
    return rules.empty;
  }
  if (name.length > rules.maxLength) {
    return rules.tooLong;
  }
  const isValid = VALID.test(name) && (!rules.isGbkOnly || charsetUtil.isGbkText(name));
  return isValid ? undefined : rules.invalid;
}
