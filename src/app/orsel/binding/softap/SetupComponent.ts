import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { askWhether } from '@orsel/framework/dialogs/askWhether';
import type { ScreenProps } from '@orsel/framework/routes';
import { NetConfigController } from '@orsel/lockchannel/NetConfigController';

type SetupProps = ScreenProps<
  | 'iOSConnectAPGuide'
  | 'selectNetConfigWifi'
  | 'inputOtherWifiPage'
  | 'setUnlockPwd'
  | 'deviceNetConfig'
>;

/**
 * Base of the screens that are open while a lock waits on its own network: it has to hear when the user
 * gives up. The back key ends the whole setup; an arrow in the header does so where it calls `leave`.
 */
export abstract class SetupComponent<
  Store extends BasePageStore,
  Props extends SetupProps,
> extends BaseComponent<Store, Props> {
  override componentDidMount(): void {
    this.takeBackKey(this.leave);
    this.props.navigation.setParams({ leave: this.leave });
    super.componentDidMount();
  }

  protected readonly leave = async (): Promise<void> => {
    if (await this.isMeant()) {
      this.giveUp();
    }
  };

  protected isMeant(): Promise<boolean> {
    return askWhether(this, {
      content: '确定退出配网流程？',
      canBtnTxt: '取消',
      confirmBtnTxt: '立即退出',
    });
  }

  protected giveUp(): void {
    tellLockToEnd();
    this.resetMainPage();
  }
}

/** Nobody waits for its answer: the phone may have left its network. */
export function tellLockToEnd(): void {
  const GIVEN_UP = 1;
  NetConfigController.getInstance().sendNetConfigEnd(GIVEN_UP);
}
