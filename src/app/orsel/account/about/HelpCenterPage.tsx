import { CacheImage } from '@components/CacheImage';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { CardController } from '@orsel/home/devices/CardController';
import { ZH } from '@orsel/i18n/ZH';
import { observer } from 'mobx-react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { pageStyles } from '../pageStyles';
import { HelpCenterPageStore } from './HelpCenterPageStore';

/** The products' manuals, each opened in the phone's browser. */
@observer
export class HelpCenterPage extends BaseComponent<HelpCenterPageStore> {
  constructor(props: ScreenProps) {
    super(props, new HelpCenterPageStore());
  }

  override render() {
    const { productsInfo, appPhotoUrl } = this.store;
    return (
      <ScrollView style={pageStyles.page}>
        <CellGroup title={ZH.HELP_CENTER_TIP}>
          {productsInfo.length === 0 ? (
            <View style={styles.empty}>
              <Text style={textStyles.detail}>暂无产品手册</Text>
            </View>
          ) : (
            productsInfo.map(({ guideTitle, guideUrl }) => (
              <NormalTextCell
                key={guideTitle + guideUrl}
                title={guideTitle}
                onClick={() => CardController.getInstance().openBrowser(null, guideUrl)}
              />
            ))
          )}
        </CellGroup>
        {appPhotoUrl && (
          <View style={styles.account}>
            <CacheImage source={{ uri: appPhotoUrl }} style={styles.code} />
            <Text style={[textStyles.detail, styles.tip]}>
              {'扫码关注后点击“用户服务” \n 观看操作视频'}
            </Text>
          </View>
        )}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  empty: { height: 200, alignItems: 'center', justifyContent: 'center' },
  account: { alignItems: 'center', gap: 12, padding: 24 },
  code: { width: 160, height: 160 },
  tip: { textAlign: 'center', color: COLOR.COLOR_DA1111 },
});
