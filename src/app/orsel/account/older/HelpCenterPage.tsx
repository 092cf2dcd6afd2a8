/*
 * Shows two things that load independently: the list of product manuals and a QR code with a hint
 * below it. The store starts both loads. LoadableView deals with the state of the list, including
 * the text for an empty one, while the QR section is left out until the app info has brought an
 * image address.
 */
import { CacheImage } from '@components/CacheImage';
import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { cards } from '@orsel/devices/CardController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { HelpCenterPageStore } from './HelpCenterPageStore';

/** Lists the product manuals, which open in the browser. */
@observer
export class HelpCenterPage extends BaseComponent<HelpCenterPageStore> {
  constructor(props: ScreenProps) {
    super(props, new HelpCenterPageStore());
  }

  override render() {
    // Reading appInfo.value during render is what makes the observer redraw once the info arrives.
    // guides is passed on whole, and LoadableView hands the loaded products to its child function.
    const { guides, appInfo } = this.store;
    // QR code of the vendor's social media account.
    const appPhotoUrl = appInfo.value?.appPhotoUrl;
    // A row's key joins title and address, so two manuals may share one of them but not both.
    return (
      <Page>
        <LoadableView data={guides} empty={{ text: '暂无产品手册' }}>
          {(products) => (
            <CellGroup title="请根据门锁类型查看相应的产品手册">
              {products.map(({ guideTitle, guideUrl }) => (
                <NormalTextCell
                  key={guideTitle + guideUrl}
                  title={guideTitle}
                  showEntryIcon
                  onClick={() => cards().openBrowser(guideUrl)}
                />
              ))}
            </CellGroup>
          )}
        </LoadableView>
        {appPhotoUrl && (
          <View style={styles.account}>
            <CacheImage source={{ uri: appPhotoUrl }} resizeMode="contain" style={styles.code} />
            <Text style={[textStyles.detail, styles.tip]}>
              {'扫码关注后点击“用户服务” \n 观看操作视频'}
            </Text>
          </View>
        )}
      </Page>
    );
  }
}

/**
 * The QR image has a fixed square, so the text below doesn't move when the image appears, and
 * "contain" keeps it uncropped, as scanning needs.
 */
const styles = StyleSheet.create({
  account: { alignItems: 'center', gap: 12, padding: 24 },
  code: { width: 160, height: 160 },
  tip: { textAlign: 'center', color: COLOR.COLOR_DA1111 },
});
