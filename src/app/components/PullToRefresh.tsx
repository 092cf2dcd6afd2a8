import { RefreshControl } from '@platform/refreshControl';
import type { RefreshControlProps } from '@platform/refreshControl.types';
import { useState } from 'react';

interface PullToRefreshProps extends Pick<RefreshControlProps, 'offset'> {
  /** The indicator shows until the promise settles. */
  onRefresh: () => Promise<unknown>;
}

/** For the `refreshControl` prop of a list or scroll view, which passes further props (`others`). */
export function PullToRefresh({ onRefresh, ...others }: PullToRefreshProps) {
  const [isRunning, setRunning] = useState(false);
  const refresh = async () => {
    setRunning(true);
    try {
      await onRefresh();
    } finally {
      setRunning(false);
    }
  };
  return <RefreshControl {...others} refreshing={isRunning} onRefresh={refresh} />;
}
