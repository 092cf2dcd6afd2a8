import { ResultScreen } from '@components/ResultScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { WalletGuideStore } from './WalletGuideStore';

const models = `支持机型：
华为P30系列、Mate 20系列、Mate RS、Mate 10系列、Mate 9系列、荣耀Magic2、荣耀V20、 荣耀Note10、荣耀10、荣耀V10
*以上荣耀机型均不含青春版

要求钱包版本升级至9.0.1.300以上`;

export class LMUNSupportHuaweiKeyPage extends BaseComponent<WalletGuideStore> {
  constructor(props: ScreenProps<'uNSupportHuaweiKey'>) {
    super(props, new WalletGuideStore('LMUNSupportHuaweiKeyPageStore'));
  }

  override render() {
    return (
      <ResultScreen
        kind="notice"
        icon="walletOutline"
        title={`本机不支持\n${CONSTANT.APP_DEVELOPER.BRAND_NAME}锁门卡`}
        buttons={[]}
      >
        <Text style={textStyles.body}>{models}</Text>
      </ResultScreen>
    );
  }
}
