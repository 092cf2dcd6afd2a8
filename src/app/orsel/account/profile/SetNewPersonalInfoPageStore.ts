import { accounts } from '@orsel/cloud/account/AccountController';
import { UserPageStore } from '@orsel/framework/UserPageStore';

export class SetNewPersonalInfoPageStore extends UserPageStore {
  readonly name = 'SetNewPersonalInfoPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Prevents this screen from opening again, even if the user skips it.
    accounts().setNewUserFalse();
  }
}
