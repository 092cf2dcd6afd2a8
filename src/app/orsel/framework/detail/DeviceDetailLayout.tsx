import { StickyHeaderLayout } from '@components/StickyHeaderLayout';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { bottomInset } from '@orsel/foundation/screen/ScreenUtils';
import { RefreshControl } from '@platform/refreshControl';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GAP, MARGIN } from './contentWidth';

interface DeviceDetailLayoutProps {
  /** Stays above the rest: `Banner`s. */
  header: ReactNode;
  isRefreshing: boolean;
  onRefresh: () => unknown;
  /** Gets how far the containers have moved up. */
  onScroll?: (offset: number) => void;
  /** The device's containers. What doesn't fill a row shares it with the next. */
  children: ReactNode;
}

/**
 * The screen of a device round its containers: what is to be said first, and the pull for news. It reaches
 * the phone's lower edge.
 */
export function DeviceDetailLayout(props: DeviceDetailLayoutProps) {
  const { header, isRefreshing, onRefresh, onScroll, children } = props;
  const edge = bottomInset();
  return (
    <View style={[styles.whole, { marginBottom: -edge }]}>
      <StickyHeaderLayout header={header}>
        <ScrollView
          showsVerticalScrollIndicator={false}
          onScroll={onScroll && (({ nativeEvent }) => onScroll(nativeEvent.contentOffset.y))}
          scrollEventThrottle={100}
          refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
          contentContainerStyle={[styles.content, { paddingBottom: edge + 24 }]}
        >
          {children}
        </ScrollView>
      </StickyHeaderLayout>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { flex: 1, backgroundColor: COLOR.detailBackgroud },
  content: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: GAP,
    paddingHorizontal: MARGIN,
  },
});
