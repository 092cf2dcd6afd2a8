import type { ScreenProps } from '@orsel/framework/routes';
import { CustomBackComponent } from '../CustomBackComponent';
import { ManagementSessionStore } from '../ManagementSessionStore';
import { NewUser } from './NewUser';
import { NewUserForm } from './NewUserForm';

class LMAddAuthPhoneUserPageStore extends ManagementSessionStore {
  readonly name = 'LMAddAuthPhoneUserPageStore';
  readonly user = new NewUser(this, (lockUser) =>
    this.pageView.replace('authPhone', { lockUser, deviceProfile: this.deviceProfile }),
  );
}

/** Creates a lock user, then adds this phone as their key. */
export class LMAddAuthPhoneUserPage extends CustomBackComponent<
  LMAddAuthPhoneUserPageStore,
  ScreenProps<'addAuthPhoneUser'>
> {
  constructor(props: ScreenProps<'addAuthPhoneUser'>) {
    super(props, new LMAddAuthPhoneUserPageStore(props.params.deviceProfile));
  }

  protected override leave(): void {
    this.showExitManageConfirmPop();
  }

  override render() {
    return <NewUserForm user={this.store.user} />;
  }
}
