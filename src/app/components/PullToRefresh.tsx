import { RefreshControl } from '@platform/refreshControl';
import type { RefreshControlProps } from '@platform/refreshControl.types';
import { useState } from 'react';

interface PullToRefreshProps extends Pick<RefreshControlProps, 'offset'> {
  /** The indicator shows until the promise settles. */
  onRefresh: () => Promise<unknown>;
}

/**
 * Pass this as the `refreshControl` of a scroll view or list. React Native then adds more props, which
 * `others` passes on.
 */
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
