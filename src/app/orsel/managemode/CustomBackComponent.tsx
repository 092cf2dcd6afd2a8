import { BaseComponent } from '@orsel/framework/BaseComponent';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';

type CustomBackProps = ScreenProps<
  'authKey' | 'selectUser' | 'addAuthPhoneUser' | 'authPhone' | 'authPhoneResult'
>;

/** Base class for screens where going back ends management mode or the lock's current task. */
export abstract class CustomBackComponent<
  Store extends ManagedLockStore,
  Props extends CustomBackProps,
> extends BaseComponent<Store, Props> {
  protected abstract leave(): void;

  protected onBackKey(): void {
    this.leave();
  }

  /** Like `confirmExitManage`, but with a text for users who are adding their phone. */
  protected async showExitManageConfirmPop(): Promise<void> {
    const isConfirmed = await confirm(this, {
      content: strings('common.lockEnterManageModePopContent'),
      confirmBtnTxt: strings('common.confirmTxt'),
    });
    if (isConfirmed) {
      this.store.exitManage();
    }
  }

  protected override header() {
    return { headerLeft: () => <HeaderBackButton onPress={() => this.leave()} /> };
  }

  override componentDidMount(): void {
    this.overrideBackKey(() => this.onBackKey());
    super.componentDidMount();
  }
}
