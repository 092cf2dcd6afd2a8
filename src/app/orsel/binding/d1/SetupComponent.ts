import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ScreenProps } from '@orsel/framework/routes';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';
import { inChinese } from '@orsel/i18n/inChinese';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';

/**
 * Base of the screens that are open while a lock waits on its own network: it has to hear when the user
 * gives up. The back key ends the whole setup; so does the arrow of a header that calls `leave`.
 */
export abstract class SetupComponent<
  Store extends BasePageStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends BaseComponent<Store, Props> {
  override componentDidMount(): void {
    this.overrideBackKey(this.leave);
    super.componentDidMount();
  }

  protected readonly leave = async (): Promise<void> => {
    if (await this.confirmLeave()) {
      this.cancelSetup();
    }
  };

  protected confirmLeave(): Promise<boolean> {
    return confirm(this, {
      content: '确定退出配网流程？',
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: '立即退出',
    });
  }

  protected cancelSetup(): void {
    cancelSetupOnLock();
    this.resetMainPage();
  }
}

/** Nobody waits for its answer: the phone may have left its network. */
export function cancelSetupOnLock(): void {
  const GIVEN_UP = 1;
  lockSetup().sendNetConfigEnd(GIVEN_UP);
}
