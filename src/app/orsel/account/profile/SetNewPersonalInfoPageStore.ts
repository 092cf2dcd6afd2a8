import { AccountController } from '@orsel/cloud/account/AccountController';
import { UserPageStore } from './UserPageStore';

export class SetNewPersonalInfoPageStore extends UserPageStore {
  readonly name = 'SetNewPersonalInfoPageStore';

  override componentWillMount() {
    super.componentWillMount();
    // Asked once: whoever leaves without an answer keeps the name that the cloud gave them.
    AccountController.getInstance().setNewUserFalse();
  }
}
