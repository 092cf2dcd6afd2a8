import { GuideScreen } from '@components/GuideScreen';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { WalletGuideStore } from './WalletGuideStore';

/** Explains how to add a door key from the wallet on this phone. */
export class LMAuthHuaWeiKeyGuideAndroidPage extends BaseComponent<
  WalletGuideStore,
  ScreenProps<'authHuaWeiKeyGuideAndroid'>
> {
  constructor(props: ScreenProps<'authHuaWeiKeyGuideAndroid'>) {
    super(props, new WalletGuideStore('LMAuthHuaWeiKeyGuideAndroidPageStore'));
  }

  /** The lock searches for the key while the user opens it in the wallet. */
  private readonly startEnrolment = () => {
    this.replace('authKey', { ...this.props.params, authType: ble.SELECT_HUAWEI_PAY });
    managedKeys().openHuaweiWallet();
  };

  override render() {
    const [picture] = this.props.params.authKeyModel?.GuideIcon ?? [];
    return (
      <GuideScreen
        pictures={picture ? [picture] : []}
        pictureHeight={480}
        buttonTitle="打开华为钱包"
        onPress={this.startEnrolment}
      />
    );
  }
}
