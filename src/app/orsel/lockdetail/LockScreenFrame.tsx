import { DeviceDetailLayout } from '@orsel/framework/detail/DeviceDetailLayout';
import { observer } from 'mobx-react';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LockBanners, type LockFreshness } from './LockBanners';

interface LockScreenFrameProps {
  store: LockFreshness & { readonly isRefreshing: boolean; onRefreshHandle(): void };
  /** Shown above the banners. */
  head?: ReactNode;
  children: ReactNode;
}

/** Layout of a lock's screen, with warnings above the containers. */
export const LockScreenFrame = observer(function LockScreenFrame(props: LockScreenFrameProps) {
  const { store, head, children } = props;
  const [isAtTop, setAtTop] = useState(true);
  return (
    <DeviceDetailLayout
      header={
        <>
          {head}
          <View style={styles.banners}>
            <LockBanners store={store} isAtTop={isAtTop} />
          </View>
        </>
      }
      isRefreshing={store.isRefreshing}
      onRefresh={() => store.onRefreshHandle()}
      onScroll={(offset) => setAtTop(offset <= 0)}
    >
      {children}
    </DeviceDetailLayout>
  );
});

// One of the banners floats over the containers.
const styles = StyleSheet.create({ banners: { zIndex: 1 } });
