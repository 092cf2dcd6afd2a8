import { GuideScreen } from '@components/GuideScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { settings } from '@orsel/foundation/settings';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { QrCode } from './QrCode';
import { WalletGuideStore } from './WalletGuideStore';

const purpose = `创建${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁专用门卡`;

/** Shows a QR code for a Huawei phone, because iPhones don't have this wallet. */
export class LMAuthHuaWeiKeyGuideiOSPage extends BaseComponent<
  WalletGuideStore,
  ScreenProps<'authHuaWeiKeyGuideiOS'>
> {
  constructor(props: ScreenProps<'authHuaWeiKeyGuideiOS'>) {
    super(props, new WalletGuideStore('LMAuthHuaWeiKeyGuideiOSPageStore'));
  }

  private readonly startEnrolment = () =>
    this.replace('authKey', { ...this.props.params, authType: ble.SELECT_HUAWEI_PAY });

  override render() {
    return (
      <GuideScreen
        pictures={[]}
        buttonTitle={'打开华为钱包\n开始授权'}
        onPress={this.startEnrolment}
      >
        <QrCode text={settings.walletCardUrl} label={purpose} />
        <Text style={[textStyles.body, centred]}>{`华为钱包 APP 扫描二维码\n${purpose}`}</Text>
      </GuideScreen>
    );
  }
}

const centred = { textAlign: 'center' } as const;
