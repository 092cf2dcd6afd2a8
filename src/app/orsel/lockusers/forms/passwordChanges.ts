import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import type { StringKey } from '@orsel/i18n/strings';
import { isSimplePassword } from '@orsel/lockfamilies/texts/isSimplePassword';

export type Passwords = Readonly<Record<'current' | 'next' | 'again', string>>;

/** Texts and fields of a form that sets, changes or deletes a password on a General lock. */
export interface PasswordChange {
  readonly title: StringKey;
  readonly fields: readonly (readonly [field: keyof Passwords, placeholder: StringKey])[];
  readonly mismatchKey: StringKey;
  readonly successKey: StringKey;
}

const { AddPasswordToOriginalUser: ADD, ChangePasswordFromOriginalUser: CHANGE } =
  remoteOperations.GENERAL_LOCK_USER_REMOTE_SETTING_TYPE;

const newPasswordFields = [
  ['next', 'generalLockUserPasswordPage.newPasswordTip'],
  ['again', 'generalLockUserPasswordPage.confirmPasswordTip'],
] as const;

const changes: Readonly<Record<number, PasswordChange | undefined>> = {
  [ADD]: {
    title: 'generalLockUserPasswordPage.headerTitle',
    fields: newPasswordFields,
    mismatchKey: 'generalLockUserPasswordPage.passwordNotMatchTip',
    successKey: 'generalLockUserPasswordPage.passwordCreatingTitle',
  },
  [CHANGE]: {
    title: 'generalLockUserPasswordPage.headerTitle2',
    fields: [['current', 'generalLockUserPasswordPage.oldPasswordTip'], ...newPasswordFields],
    mismatchKey: 'generalLockUserPasswordPage.newPasswordNotMatchTip',
    successKey: 'generalLockUserPasswordPage.passwordModifyingTitle',
  },
};

const deletion: PasswordChange = {
  title: 'generalLockUserPasswordPage.headerTitle3',
  fields: [['current', 'generalLockUserPasswordPage.passwordTip']],
  // Never shown, because a deletion has no new password.
  mismatchKey: 'generalLockUserPasswordPage.passwordNotMatchTip',
  successKey: 'generalLockUserPasswordPage.passwordDeletingTitle',
};

/** `operation`: one of the password operations in `GENERAL_LOCK_USER_REMOTE_SETTING_TYPE`. */
export const passwordChange = (operation: number) => changes[operation] ?? deletion;

/** Returns the text key of the error, or undefined if the passwords are valid. */
export function validatePasswords(
  { fields, mismatchKey }: PasswordChange,
  passwords: Passwords,
): StringKey | undefined {
  const { current, next, again } = passwords;
  if (!fields.every(([field]) => /^\d{6}$/.test(passwords[field]))) {
    return 'generalLockUserPasswordPage.passwordError';
  }
  // This error has priority over a mismatch, so both entries of the new password are checked.
  if (current !== '' && (current === next || current === again)) {
    return 'generalLockUserPasswordPage.passwordSameTip';
  }
  if (next !== again) {
    return mismatchKey;
  }
  return next !== '' && isSimplePassword(next)
    ? 'generalLockUserPasswordPage.passwordTooSimpleTip'
    : undefined;
}
