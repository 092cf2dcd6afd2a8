import { Page } from '@components/Page';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { LMPwdSetPageStore } from './LMPwdSetPageStore';

/** Sets or changes a user's password for the lock's keypad. */
export class LMPwdSetPage extends BaseComponent<LMPwdSetPageStore, ScreenProps<'pwdSet'>> {
  static readonly navigationOptions = ({
    updatePwd,
  }: ParamsOf<'pwdSet'>): StackNavigationOptions => ({
    title: updatePwd ? '修改密码' : '添加密码',
  });

  constructor(props: ScreenProps<'pwdSet'>) {
    super(props, new LMPwdSetPageStore(props.params));
  }

  override render() {
    return (
      <Page fill>
        <NewPasswordForm entry={this.store.entry} />
      </Page>
    );
  }
}
