import { addConnectivityListener, fetchConnectivity } from '@platform/connectivity';
import { useEffect } from 'react';

/** For what has failed while the phone had no network. `retry` runs as soon as it has one again. */
export function useReconnected(hasFailed: boolean, retry: () => void): void {
  useEffect(() => {
    if (!hasFailed) {
      return;
    }
    let stop: (() => void) | undefined;
    let isOver = false;
    const follow = ({ isConnected }: { isConnected: boolean }) => {
      if (!isConnected && !isOver) {
        stop = addConnectivityListener((state) => state.isConnected && retry());
      }
    };
    // Whoever can't tell the phone's state counts as connected.
    fetchConnectivity().then(follow, () => undefined);
    return () => {
      isOver = true;
      stop?.();
    };
  }, [hasFailed, retry]);
}
