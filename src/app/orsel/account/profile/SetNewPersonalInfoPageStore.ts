import { accounts } from '@orsel/cloud/account/AccountController';
import { UserPageStore } from '@orsel/framework/UserPageStore';

export class SetNewPersonalInfoPageStore extends UserPageStore {
  readonly name = 'SetNewPersonalInfoPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Asked once: whoever leaves without an answer keeps the name that the cloud gave them.
    accounts().setNewUserFalse();
  }
}
