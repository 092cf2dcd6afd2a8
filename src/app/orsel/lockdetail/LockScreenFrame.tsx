import { COLOR } from '@orsel/foundation/constants/COLOR';
import { RefreshControl } from '@platform/refreshControl';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { GAP, MARGIN } from './contentWidth';
import { LockBanners, type LockNews } from './LockBanners';

interface LockScreenFrameProps {
  store: LockNews & { readonly isRefreshing: boolean; onRefreshHandle(): void };
  /** The lock's containers. What doesn't fill a row shares it with the next. */
  children: ReactNode;
}

/** A lock's screen round its containers: what is to be said first, and the pull for news. */
export const LockScreenFrame = observer(function LockScreenFrame(props: LockScreenFrameProps) {
  const { store, children } = props;
  return (
    <View style={styles.whole}>
      <LockBanners store={store} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={
          <RefreshControl
            refreshing={store.isRefreshing}
            onRefresh={() => store.onRefreshHandle()}
          />
        }
        contentContainerStyle={styles.content}
      >
        {children}
      </ScrollView>
    </View>
  );
});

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
