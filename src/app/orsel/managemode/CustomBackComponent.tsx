import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenProps } from '@orsel/framework/routes';

type CustomBackProps = ScreenProps<
  'authKey' | 'selectUser' | 'addAuthPhoneUser' | 'authPhone' | 'authPhoneResult'
>;

/** Base of the screens that don't simply close: the lock would wait for the phone in vain. */
export abstract class CustomBackComponent<
  Store extends ManagedLockStore,
  Props extends CustomBackProps,
> extends ManagedLockComponent<Store, Props> {
  /** For the arrow in the header, and mostly for the back key too. */
  protected abstract leave(): void;

  protected onBackKey(): void {
    this.leave();
  }

  protected override header() {
    return { headerLeft: () => <HeaderBackButton onPress={() => this.leave()} /> };
  }

  override componentDidMount(): void {
    this.overrideBackKey(() => this.onBackKey());
    super.componentDidMount();
  }
}
