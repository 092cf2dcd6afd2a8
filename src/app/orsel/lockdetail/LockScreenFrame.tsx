import { DeviceDetailLayout } from '@orsel/framework/detail/DeviceDetailLayout';
import { observer } from 'mobx-react';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LockBanners, type LockFreshness } from './LockBanners';

interface LockScreenFrameProps {
  store: LockFreshness & { readonly isRefreshing: boolean; onRefreshHandle(): void };
  /** Above all that is said of the lock. */
  head?: ReactNode;
  children: ReactNode;
}

/** A lock's screen round its containers. */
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

// One of them lies over the containers.
const styles = StyleSheet.create({ banners: { zIndex: 1 } });
