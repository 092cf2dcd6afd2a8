import { CacheImage } from '@components/CacheImage';
import { Carousel } from '@components/Carousel';
import { Touchable } from '@components/Touchable';
import { cards } from '@orsel/devices/CardController';
import { contentWidth } from '@orsel/framework/detail/contentWidth';
import { strings } from '@orsel/i18n/strings';
import { StyleSheet, useWindowDimensions } from 'react-native';
import type { ContainerProps } from '../ContainerProps';

export function AdsContainer({ container: { Banners: banners = [] } }: ContainerProps) {
  const width = contentWidth(useWindowDimensions().width);
  const { Width = 350, Height = 90 } = banners[0] ?? {};
  const size = { width, height: (width * Height) / Width };
  return banners.length === 0 ? null : (
    <Carousel
      autoPlay
      hasDots
      width={width}
      pages={banners.map(({ Icon: uri, Url: url }, index) => (
        <Touchable
          // biome-ignore lint/suspicious/noArrayIndexKey: the same banner may occur twice.
          key={index}
          label={strings('lockDetailPage.advertisementTitle')}
          onPress={() => url && cards().openBrowser(url)}
        >
          <CacheImage source={{ uri }} resizeMode="contain" style={[size, styles.banner]} />
        </Touchable>
      ))}
    />
  );
}

const styles = StyleSheet.create({ banner: { borderRadius: 12 } });
