import { DetailFrame } from '@orsel/framework/detail/DetailFrame';
import { observer } from 'mobx-react';
import type { ReactNode } from 'react';
import { LockBanners, type LockNews } from './LockBanners';

interface LockScreenFrameProps {
  store: LockNews & { readonly isRefreshing: boolean; onRefreshHandle(): void };
  children: ReactNode;
}

/** A lock's screen round its containers. */
export const LockScreenFrame = observer(function LockScreenFrame(props: LockScreenFrameProps) {
  const { store, children } = props;
  return (
    <DetailFrame
      head={<LockBanners store={store} />}
      isRefreshing={store.isRefreshing}
      onRefresh={() => store.onRefreshHandle()}
    >
      {children}
    </DetailFrame>
  );
});
