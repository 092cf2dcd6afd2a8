import { PageBottomInset } from '@components/PageBottomInset';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { PX2DP_W } from '@orsel/foundation/screen/scaling';
import { observer } from 'mobx-react';
import { useContext } from 'react';
import { FlatList } from 'react-native';
import { ModelCell } from './ModelCell';
import type { SelectDevicePageStore } from './SelectDevicePageStore';

interface ModelGridProps {
  store: SelectDevicePageStore;
  isWide: boolean;
}

export const ModelGrid = observer(function ModelGrid({ store, isWide }: ModelGridProps) {
  const paddingBottom = 12 + useContext(PageBottomInset);
  return (
    <FlatList
      // Remounts the list after a change of category or filter, so that it starts at the top.
      key={`${store.currentCategoryIndex} ${store.selectBrandNameList}`}
      data={store.currentCategoryDevices}
      numColumns={2}
      // The keys stay unique even if the catalogue lists a model twice.
      keyExtractor={({ DeviceModel }, index) => `${DeviceModel}${index}`}
      renderItem={({ item }) => (
        <ModelCell
          name={item.ProductName ? getLocalizedField(item, 'ProductName') : item.DeviceModel}
          picture={
            item.Resources?.DeviceAddIcon && getLocalizedField(item.Resources, 'DeviceAddIcon')
          }
          size={PX2DP_W(isWide ? 130 : 96)}
          onPress={() => store.select(item)}
        />
      )}
      contentContainerStyle={{ paddingTop: 12, paddingBottom }}
    />
  );
});
