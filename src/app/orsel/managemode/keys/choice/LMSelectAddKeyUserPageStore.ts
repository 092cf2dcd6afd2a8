/*
 * Prepares the choice of users for its page: the owner of an existing key is preselected, and
 * users with a password are left out when a new password is added. Loading starts on mount.
 */
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { UserChoice } from './UserChoice';

export class LMSelectAddKeyUserPageStore extends ManagedLockStore {
  readonly name = 'LMSelectAddKeyUserPageStore';
  readonly choice: UserChoice;

  constructor(params: ParamsOf<'selectAddKeyUser'>) {
    super();
    // The parameters come in several shapes, so `in` must come before the access.
    const isForPassword = 'authType' in params && params.authType === ble.SELECT_AUTH_PWD;
    this.choice = new UserChoice(this, {
      initialId: 'keyInfo' in params ? params.keyInfo.lockUserId : undefined,
      // Each user can only have one password.
      ...(isForPassword && { isSelectable: ({ pwdEnable }) => !pwdEnable }),
    });
  }

  override componentDidMount(): void {
    this.choice.loadableUsers.load();
  }
}
