import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { confirmExitManage } from '../confirmExitManage';
import { LMSetAdminPwdPageStore } from './LMSetAdminPwdPageStore';

/** Sets the management password of the lock. */
export class LMSetAdminPwdPage extends BaseComponent<
  LMSetAdminPwdPageStore,
  ScreenProps<'setAdminPwd'>
> {
  constructor(props: ScreenProps<'setAdminPwd'>) {
    super(props, new LMSetAdminPwdPageStore());
  }

  /** False if the owner of a new lock must set a password before anything else. */
  private get hasBack(): boolean {
    return this.props.params.hasBack || !managedLock().hasFactoryPassword;
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: this.hasBack ? undefined : () => null };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.overrideBackKey(() => (this.hasBack ? this.goBack() : confirmExitManage(this.store)));
  }

  override render() {
    return (
      <Page fill>
        <NewPasswordForm entry={this.store.entry} />
      </Page>
    );
  }
}
