import { addConnectivityListener, fetchConnectivity } from '@platform/connectivity';
import { useEffect } from 'react';

/** If `hasFailed` is true, calls `retry` as soon as the phone is online. */
export function useRetryOnReconnect(hasFailed: boolean, retry: () => void): void {
  useEffect(() => {
    if (!hasFailed) {
      return;
    }
    let stop: (() => void) | undefined;
    let isUnmounted = false;
    const retryWhenOnline = ({ isConnected }: { isConnected: boolean }) => {
      if (!isConnected && !isUnmounted) {
        stop = addConnectivityListener((state) => state.isConnected && retry());
      }
    };
    // If the state can't be read, the phone counts as online.
    fetchConnectivity().then(retryWhenOnline, () => undefined);
    return () => {
      isUnmounted = true;
      stop?.();
    };
  }, [hasFailed, retry]);
}
