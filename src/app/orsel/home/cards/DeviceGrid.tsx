import { PullToRefresh } from '@components/PullToRefresh';
import { CARD_RADIUS } from '@components/RADIUS';
import { ItemErrorBoundary } from '@orsel/framework/widgets/ItemErrorBoundary';
import { StateView } from '@orsel/framework/widgets/StateView';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import type { ReactElement } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { CardHomePageStore } from '../CardHomePageStore';
import type { CardActions } from './CardActions';
import { CARD_HEIGHT, cardGap, cardWidth } from './cardSize';
import { DeviceCard } from './DeviceCard';
import { staleDataWarning } from './HomeHeader';

/** Offsets of the refresh spinner, so that it doesn't cover the greeting or the warning. */
const BELOW_GREETING = 56;
const BELOW_WARNING = 132;

interface DeviceGridProps {
  store: CardHomePageStore;
  actions: CardActions;
  header: ReactElement;
  onAdd: () => void;
}

export const DeviceGrid = observer(function DeviceGrid({
  store,
  actions,
  header,
  onAdd,
}: DeviceGridProps) {
  const width = cardWidth(useWindowDimensions().width);
  const space = cardGap();
  const rowHeight = CARD_HEIGHT + space;
  return (
    <FlatList
      data={store.deviceList}
      numColumns={2}
      // The keys stay unique even if the cloud lists a device twice.
      keyExtractor={({ sn }, index) => `${sn}${index}`}
      renderItem={({ item }) => (
        <ItemErrorBoundary name="A device's card">
          <DeviceCard card={item} width={width} actions={actions} />
        </ItemErrorBoundary>
      )}
      getItemLayout={(_, index) => ({ index, length: rowHeight, offset: rowHeight * index })}
      initialNumToRender={4}
      windowSize={5}
      refreshControl={
        <PullToRefresh
          onRefresh={store.pullToRefresh}
          offset={staleDataWarning(store) ? BELOW_WARNING : BELOW_GREETING}
        />
      }
      ListHeaderComponent={header}
      ListEmptyComponent={<EmptyDeviceList store={store} width={width} onAdd={onAdd} />}
      columnWrapperStyle={{ gap: space, paddingBottom: space }}
      contentContainerStyle={[styles.content, { paddingHorizontal: space }]}
    />
  );
});

interface EmptyDeviceListProps {
  store: CardHomePageStore;
  width: number;
  onAdd: () => void;
}

const EmptyDeviceList = observer(function EmptyDeviceList({
  store,
  width,
  onAdd,
}: EmptyDeviceListProps) {
  if (store.hasListFailed || (!store.isListLoaded && !store.isNetwork)) {
    return <StateView state="failed" onRetry={store.refreshDeviceList} />;
  }
  if (store.isListLoaded) {
    return (
      <StateView
        state="empty"
        icon="devices"
        text={strings('cardHomePage.noDeviceTitle')}
        action={{ title: strings('cardHomePage.addDevice'), onPress: onAdd }}
      />
    );
  }
  return (
    <View
      accessible
      role="progressbar"
      aria-label={strings('common.hubLoadingTitle')}
      style={[styles.placeholders, { gap: cardGap() }]}
    >
      {[0, 1, 2, 3].map((index) => (
        <View key={index} style={[styles.placeholder, { width }]} />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  placeholders: { flexDirection: 'row', flexWrap: 'wrap' },
  placeholder: {
    height: CARD_HEIGHT,
    borderRadius: CARD_RADIUS,
    backgroundColor: 'rgba(255, 255, 255, 0.4)',
  },
});
