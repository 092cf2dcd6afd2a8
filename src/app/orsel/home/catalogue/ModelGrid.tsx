/*
 * Lists the models that the store currently offers, each with its picture and name, and hands a
 * pressed one back to the store. Filtering by category and brand is the store's work; the grid
 * only reads the result and redraws when it changes.
 */
import { CacheImage } from '@components/CacheImage';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { PX2DP_W } from '@orsel/foundation/screen/scaling';
import { observer } from 'mobx-react';
import { FlatList, StyleSheet } from 'react-native';
import type { DeviceProfile } from '../devices/profiles/DeviceProfile';
import { localised } from '../devices/profiles/localised';
import type { SelectDevicePageStore } from './SelectDevicePageStore';

interface ModelGridProps {
  store: SelectDevicePageStore;
  /** The grid has the whole width, and larger pictures. */
  isWide: boolean;
}

/** The models to choose from, two to a row. */
export const ModelGrid = observer(function ModelGrid({ store, isWide }: ModelGridProps) {
  // Category 1 with the brands A and B gives the key "1 A,B". When either part changes, React
  // mounts a new list, which drops the old scroll position. The index in the item keys keeps them
  // distinct if a model occurs twice.
  return (
    <FlatList
      // What was chosen anew is seen from its beginning.
      key={`${store.currentCategoryIndex} ${store.selectBrandNameList}`}
      data={store.currentCategoryDevices}
      numColumns={2}
      keyExtractor={({ DeviceModel }, index) => `${DeviceModel}${index}`}
      renderItem={({ item }) => (
        <Model model={item} isWide={isWide} onPress={() => store.select(item)} />
      )}
      contentContainerStyle={styles.content}
    />
  );
});

interface ModelProps {
  model: DeviceProfile;
  isWide: boolean;
  onPress: () => void;
}

function Model({ model, isWide, onPress }: ModelProps) {
  const size = PX2DP_W(isWide ? 130 : 96);
  // Without an icon the `uri` stays undefined, but the fixed size still holds the picture's place.
  // A model without a product name shows its `DeviceModel`.
  const { Resources: pictures, ProductName, DeviceModel } = model;
  return (
    <Touchable style={styles.cell} onPress={onPress}>
      <CacheImage
        source={{ uri: pictures?.DeviceAddIcon && localised(pictures, 'DeviceAddIcon') }}
        resizeMode="contain"
        style={{ width: size, height: size }}
      />
      <Text numberOfLines={2} style={[textStyles.detail, styles.name]}>
        {ProductName ? localised(model, 'ProductName') : DeviceModel}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  content: { paddingVertical: 12 },
  cell: {
    width: '50%',
    justifyContent: 'flex-start',
    gap: 6,
    paddingHorizontal: 4,
    paddingVertical: 8,
  },
  // Room for two lines, so that all rows are alike.
  name: { textAlign: 'center', minHeight: 40 },
});
