import { locks } from '@orsel/foundation/constants/locks';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ShareUsers } from '@orsel/generallock/lockUsers';
import { type StringKey, strings } from '@orsel/i18n/strings';

/** The users of a General lock, and those whom it has still to take. */
export type AllLockUsers = ShareUsers['allUserList'];

/** Whether a General lock can't have a further phone of this number, which the user is then told. */
export function rejectsPhoneNumber(
  page: BaseComponent,
  people: AllLockUsers,
  digits: string,
  buttonKey: StringKey,
): boolean {
  const numbers = people.flatMap(({ phoneNumber }) => phoneNumber || []);
  if (numbers.length >= locks.LOCK_MAX_MANAGE_PHONE) {
    showPopupAndGoBack(page, {
      content: strings('generalLockAddLockUserPage.userAddLimitTitle'),
      confirmBtnTxt: strings(buttonKey),
    });
    return true;
  }
  const isKnown = numbers.includes(digits);
  if (isKnown) {
    page.showTip(strings('generalLockAddLockUserPage.userAddedTitle'));
  }
  return isKnown;
}
