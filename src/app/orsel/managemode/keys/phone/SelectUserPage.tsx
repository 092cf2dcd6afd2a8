import type { ScreenProps } from '@orsel/framework/routes';
import { CustomBackComponent } from '../../CustomBackComponent';
import { checkUserLimit } from '../../checkUserLimit';
import { ManagementSessionStore } from '../../ManagementSessionStore';
import { UserChoice } from '../choice/UserChoice';
import { UserPicker } from '../choice/UserPicker';

class SelectUserPageStore extends ManagementSessionStore {
  readonly name = 'SelectUserPageStore';
  readonly choice = new UserChoice(this);

  override componentDidMount(): void {
    this.choice.loadableUsers.load();
  }
}

/** Choice of the lock user who owns this phone. */
export class SelectUserPage extends CustomBackComponent<
  SelectUserPageStore,
  ScreenProps<'selectUser'>
> {
  constructor(props: ScreenProps<'selectUser'>) {
    super(props, new SelectUserPageStore(props.params.deviceProfile));
  }

  protected leave(): void {
    this.showExitManageConfirmPop();
  }

  private readonly addUser = () => {
    if (checkUserLimit(this)) {
      const { deviceProfile } = this.props.params;
      this.replace('addAuthPhoneUser', { deviceProfile });
    }
  };

  override render() {
    const { deviceProfile } = this.props.params;
    return (
      <UserPicker
        choice={this.store.choice}
        note="请选择当前手机的归属用户"
        onAdd={this.addUser}
        onConfirm={(lockUser) => this.replace('authPhone', { lockUser, deviceProfile })}
      />
    );
  }
}
