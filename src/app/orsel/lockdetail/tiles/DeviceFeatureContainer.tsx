import { CacheImage } from '@components/CacheImage';
import { Carousel } from '@components/Carousel';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { wideCardStyle } from '@orsel/framework/detail/cardStyle';
import { contentWidth } from '@orsel/framework/detail/contentWidth';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ContainerProps } from '../ContainerProps';

const TILES_PER_PAGE = 5;

/** The lock's features in a carousel. */
export function DeviceFeatureContainer({ store, container }: ContainerProps) {
  const { Functions: functions = [] } = container;
  const width = contentWidth(useWindowDimensions().width);
  const pageCount = Math.ceil(functions.length / TILES_PER_PAGE);
  const columns = Math.min(functions.length, TILES_PER_PAGE);
  const pages = Array.from({ length: pageCount }, (_, page) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pages of a lock never change.
    <View key={page} style={[styles.page, { width }]}>
      {functions.slice(page * TILES_PER_PAGE, (page + 1) * TILES_PER_PAGE).map((item) => (
        <Touchable
          key={item.Code}
          onPress={() => store.openFeature(item.Code)}
          style={[styles.tile, { width: width / columns }]}
        >
          <CacheImage
            source={{ uri: typeof item.Icon === 'string' ? item.Icon : undefined }}
            resizeMode="contain"
            style={styles.picture}
          />
          <Text style={[textStyles.caption, styles.text]}>{getLocalizedField(item, 'Desc')}</Text>
        </Touchable>
      ))}
    </View>
  ));
  return pageCount === 0 ? null : (
    <View style={styles.card}>
      <Carousel hasDots width={width} pages={pages} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...wideCardStyle, paddingVertical: 12 },
  page: { flexDirection: 'row' },
  tile: { gap: 6, justifyContent: 'flex-start', paddingHorizontal: 4 },
  picture: { width: 32, height: 32 },
  text: { textAlign: 'center' },
});
