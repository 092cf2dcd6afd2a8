import { GuideScreen } from '@components/GuideScreen';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { managedKeys } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { WalletGuideStore } from './WalletGuideStore';

/** The wallet on this phone gets a door key. */
export class LMAuthHuaWeiKeyGuideAndroidPage extends ManagedLockComponent<
  WalletGuideStore,
  ScreenProps<'authHuaWeiKeyGuideAndroid'>
> {
  constructor(props: ScreenProps<'authHuaWeiKeyGuideAndroid'>) {
    super(props, new WalletGuideStore('LMAuthHuaWeiKeyGuideAndroidPageStore'));
  }

  /** The lock begins to look for the key while the user takes it out of the wallet. */
  private readonly begin = () => {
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
        onPress={this.begin}
      />
    );
  }
}
