/*
 * Arranges a device screen: the header goes to `StickyHeaderLayout`, and the children go into a
 * scroll view that wraps them into rows. Refreshing is controlled by the caller, which starts it
 * in `onRefresh` and reports it through `isRefreshing`.
 */
import { StickyHeaderLayout } from '@components/StickyHeaderLayout';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { RefreshControl } from '@platform/refreshControl';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GAP, MARGIN } from './contentWidth';

interface DeviceDetailLayoutProps {
  header: ReactNode;
  isRefreshing: boolean;
  onRefresh: () => unknown;
  /**
   * Receives the vertical offset, at intervals of about 100 ms while scrolling, so it can't follow
   * each frame.
   */
  onScroll?: (offset: number) => void;
  children: ReactNode;
}

/** The layout of a device screen: fixed banners above scrollable content with pull to refresh. */
export function DeviceDetailLayout(props: DeviceDetailLayoutProps) {
  const { header, isRefreshing, onRefresh, onScroll, children } = props;
  // Used twice, and both uses belong together: with an inset of 34, the margin of -34 extends the
  // view downwards, and the padding of 34 + 24 = 58 keeps the last row above the safe area.
  const safeAreaHeight = bottomInset();
  return (
    // Extends the background into the safe area, which the navigator leaves free.
    <View style={[styles.whole, { marginBottom: -safeAreaHeight }]}>
      <StickyHeaderLayout header={header}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          onScroll={onScroll && (({ nativeEvent }) => onScroll(nativeEvent.contentOffset.y))}
          scrollEventThrottle={100}
          refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
          contentContainerStyle={[styles.content, { paddingBottom: safeAreaHeight + 24 }]}
        >
          {children}
        </ScrollView>
      </StickyHeaderLayout>
    </View>
  );
}

/**
 * In a window 360 wide, 328 remain between the margins, enough for two small tiles of 158 and the
 * gap of 12.
 */
const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.detailBackgroud },
  content: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: GAP,
    paddingHorizontal: MARGIN,
  },
});
