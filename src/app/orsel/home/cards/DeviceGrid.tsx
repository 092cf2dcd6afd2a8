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

/** There the sign of a refresh rests, and doesn't hide whose devices these are, nor a warning. */
const BELOW_GREETING = 56;
const BELOW_WARNING = 132;

interface DeviceGridProps {
  store: CardHomePageStore;
  actions: CardActions;
  /** Scrolls with the cards. */
  header: ReactElement;
  onAdd: () => void;
}

/** The devices, two to a row. Only those near the window are drawn, however many there are. */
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
      ListEmptyComponent={<NoCards store={store} width={width} onAdd={onAdd} />}
      columnWrapperStyle={{ gap: space, paddingBottom: space }}
      contentContainerStyle={[styles.content, { paddingHorizontal: space }]}
    />
  );
});

interface NoCardsProps {
  store: CardHomePageStore;
  width: number;
  onAdd: () => void;
}

/** The list could not be fetched, has no devices in it, or is on its way. */
const NoCards = observer(function NoCards({ store, width, onAdd }: NoCardsProps) {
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
      style={[styles.awaited, { gap: cardGap() }]}
    >
      {[0, 1, 2, 3].map((place) => (
        <View key={place} style={[styles.placeholder, { width }]} />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  awaited: { flexDirection: 'row', flexWrap: 'wrap' },
  placeholder: {
    height: CARD_HEIGHT,
    borderRadius: CARD_RADIUS,
    backgroundColor: 'rgba(255, 255, 255, 0.4)',
  },
});
