import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { RefreshControl } from '@platform/refreshControl';
import { observer } from 'mobx-react';
import type { ReactElement } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CardHomePageStore } from '../CardHomePageStore';
import type { CardActions } from './CardActions';
import { CARD_HEIGHT, cardWidth, gap } from './cardSize';
import { DeviceCard } from './DeviceCard';

interface DeviceGridProps {
  store: CardHomePageStore;
  actions: CardActions;
  /** Scrolls with the cards. */
  header: ReactElement;
}

/** The devices, two to a row. Only those near the window are drawn, however many there are. */
export const DeviceGrid = observer(function DeviceGrid({
  store,
  actions,
  header,
}: DeviceGridProps) {
  const width = cardWidth(useWindowDimensions().width);
  const space = gap();
  const rowHeight = CARD_HEIGHT + space;
  return (
    <FlatList
      data={store.deviceList}
      numColumns={2}
      keyExtractor={({ sn }, index) => `${sn}${index}`}
      renderItem={({ item }) => <DeviceCard card={item} width={width} actions={actions} />}
      getItemLayout={(_, index) => ({ index, length: rowHeight, offset: rowHeight * index })}
      initialNumToRender={4}
      windowSize={5}
      refreshControl={
        <RefreshControl refreshing={store.isRefreshing} onRefresh={store.refreshDeviceList} />
      }
      ListHeaderComponent={header}
      ListEmptyComponent={store.isListKnown && !store.hasListFailed ? NoDevices : null}
      columnWrapperStyle={{ gap: space, paddingBottom: space }}
      contentContainerStyle={[styles.content, { paddingHorizontal: space }]}
    />
  );
});

function NoDevices() {
  return (
    <View style={styles.empty}>
      <Icon name="devices" size={56} color={COLOR.COLOR_8490E2} />
      <Text style={textStyles.body}>{strings('cardHomePage.noDeviceTitle')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, paddingBottom: 60 },
});
