import { Page } from '@components/Page';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { NewPasswordForm } from '@orsel/framework/widgets/NewPasswordForm';
import type { NetInfo } from '@orsel/lockchannel/NetConfigController';
import { SetupComponent } from './SetupComponent';

class SetUnlockPwdPageStore extends BasePageStore {
  readonly name = 'SetUnlockPwdPageStore';
  readonly entry = new NewPassword(this, {
    prompts: ['请输入门锁远程开锁密码', '请再次输入门锁远程开锁密码'],
    isSimpleAllowed: true,
    save: (unlockPwd) =>
      this.pageView.push('deviceNetConfig', { netInfo: this.netInfo, unlockPwd }),
  });

  constructor(private readonly netInfo: NetInfo) {
    super();
  }
}

/** Sets the password for opening a new D1 lock remotely. */
export class SetUnlockPwdPage extends SetupComponent<
  SetUnlockPwdPageStore,
  ScreenProps<'setUnlockPwd'>
> {
  constructor(props: ScreenProps<'setUnlockPwd'>) {
    super(props, new SetUnlockPwdPageStore(props.params.netInfo));
  }

  override render() {
    return (
      <Page fill>
        <NewPasswordForm entry={this.store.entry} />
      </Page>
    );
  }
}
