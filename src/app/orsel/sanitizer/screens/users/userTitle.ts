import { locks } from '@orsel/foundation/constants/locks';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import type { SanitizerUser } from '../../routes';

export const isMaster = ({ role }: SanitizerUser) => role === locks.DEVICE_ROLE.MASTER;

/** What a user of a sanitizer is called, and whether they administer it. */
export function userTitle(user: SanitizerUser): string {
  const { phoneNumber, nickname } = user;
  const isMine = phoneNumber === Config.getInstance().getAccount();
  const name = isMine ? strings('sanitizerUserListPage.mine') : nickname || phoneNumber || '';
  return isMaster(user) ? name + strings('sanitizerUserListPage.admin') : name;
}
