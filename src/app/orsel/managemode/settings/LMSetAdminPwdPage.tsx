import { Page } from '@components/Page';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { askToExit } from '../askToExit';
import { LMSetAdminPwdPageStore } from './LMSetAdminPwdPageStore';

/** The owner sets the password without which nobody manages the lock. */
export class LMSetAdminPwdPage extends ManagedLockComponent<
  LMSetAdminPwdPageStore,
  ScreenProps<'setAdminPwd'>
> {
  constructor(props: ScreenProps<'setAdminPwd'>) {
    super(props, new LMSetAdminPwdPageStore());
  }

  /** Until the lock has a password, whoever has waited for that. */
  private get hasBack(): boolean {
    return this.props.params.hasBack || this.store.lock?.initSet === true;
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: this.hasBack ? undefined : () => null };
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.takeBackKey(() => (this.hasBack ? this.goBack() : askToExit(this.store)));
  }

  override render() {
    return (
      <Page fill>
        <NewPasswordForm entry={this.store.entry} />
      </Page>
    );
  }
}
