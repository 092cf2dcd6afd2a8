import { COLOR } from '@orsel/foundation/constants/COLOR';
import { RefreshControl } from '@platform/refreshControl';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GAP, MARGIN } from './contentWidth';

interface DetailFrameProps {
  /** Stays above the rest: `Banner`s. */
  head: ReactNode;
  isRefreshing: boolean;
  onRefresh: () => unknown;
  /** The device's containers. What doesn't fill a row shares it with the next. */
  children: ReactNode;
}

/** The screen of a device round its containers: what is to be said first, and the pull for news. */
export function DetailFrame({ head, isRefreshing, onRefresh, children }: DetailFrameProps) {
  return (
    <View style={styles.whole}>
      {head}
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
        contentContainerStyle={styles.content}
      >
        {children}
      </ScrollView>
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
    paddingBottom: 24,
  },
});
