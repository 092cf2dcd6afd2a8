import { addConnectivityListener, fetchConnectivity } from '@platform/connectivity';
import { useEffect } from 'react';

/** For what has failed while the phone had no network. `retry` runs as soon as it has one again. */
export function useRetryOnReconnect(hasFailed: boolean, retry: () => void): void {
  useEffect(() => {
    if (!hasFailed) {
      return;
    }
    let stop: (() => void) | undefined;
    let isUnmounted = false;
    const follow = ({ isConnected }: { isConnected: boolean }) => {
      if (!isConnected && !isUnmounted) {
        stop = addConnectivityListener((state) => state.isConnected && retry());
      }
    };
    // Whoever can't tell the phone's state counts as connected.
    fetchConnectivity().then(follow, () => undefined);
    return () => {
      isUnmounted = true;
      stop?.();
    };
  }, [hasFailed, retry]);
}
