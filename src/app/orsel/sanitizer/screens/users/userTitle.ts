/*
 * Derives the name under which a user appears in the list, on the details page and in messages.
 */
import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import type { SanitizerUser } from '../../routes';

export const isAdministrator = ({ role }: SanitizerUser) => role === locks.DEVICE_ROLE.MASTER;

export function userTitle(user: SanitizerUser): string {
  const { phoneNumber, nickname } = user;
  const isSignedInUser = phoneNumber === Config.getInstance().getAccount();
  // The own account comes before any nickname. An empty nickname falls through to the phone
  // number, because `||` skips empty strings.
  const name = isSignedInUser
    ? strings('sanitizerUserListPage.mine')
    : nickname || phoneNumber || '';
  return isAdministrator(user) ? name + strings('sanitizerUserListPage.admin') : name;
}
