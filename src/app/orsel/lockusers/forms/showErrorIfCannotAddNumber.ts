import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ShareUsers } from '@orsel/generallock/lockUsers';
import { type StringKey, strings } from '@orsel/i18n/strings';

/** Users of a General lock, including invited users that the lock hasn't added yet. */
export type AllLockUsers = ShareUsers['allUserList'];

/** Returns true if it has shown an error. */
export function showErrorIfCannotAddNumber(
  page: BaseComponent,
  users: AllLockUsers,
  digits: string,
  { closeButton }: { readonly closeButton: StringKey },
): boolean {
  const numbers = users.flatMap(({ phoneNumber }) => phoneNumber || []);
  if (numbers.length >= locks.LOCK_MAX_MANAGE_PHONE) {
    showPopupAndGoBack(page, {
      content: strings('generalLockAddLockUserPage.userAddLimitTitle'),
      confirmBtnTxt: strings(closeButton),
    });
    return true;
  }
  const isDuplicate = numbers.includes(digits);
  if (isDuplicate) {
    page.showTip(strings('generalLockAddLockUserPage.userAddedTitle'));
  }
  return isDuplicate;
}
