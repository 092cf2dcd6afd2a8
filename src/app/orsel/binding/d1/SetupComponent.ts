import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import type { ScreenProps } from '@orsel/framework/routes';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';
import { inChinese } from '@orsel/i18n/inChinese';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';

/**
 * Base class for the screens of the D1 Wi-Fi setup. The back key asks for confirmation, then cancels the
 * setup on the lock. Back buttons in the header must call `leave` to do the same.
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

/** Doesn't wait for the lock's answer, because the phone may have left the lock's hotspot. */
export function cancelSetupOnLock(): void {
  const CANCELLED = 1;
  lockSetup().sendNetConfigEnd(CANCELLED);
}
