import { accounts } from '@orsel/cloud/account/AccountController';
import { UserPageStore } from '@orsel/framework/UserPageStore';

export class SetNewPersonalInfoPageStore extends UserPageStore {
  readonly name = 'SetNewPersonalInfoPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Prevents this screen from opening again. If the user skips it, they keep the name assigned by the cloud.
    accounts().setNewUserFalse();
  }
}
