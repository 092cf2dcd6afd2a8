import { addConnectivityListener, fetchConnectivity } from '@platform/connectivity';
import { useEffect } from 'react';

/** If a load has failed while the phone was offline, calls `retry` when the phone is online again. */
export function useRetryOnReconnect(hasFailed: boolean, retry: () => void): void {
  useEffect(() => {
    if (!hasFailed) {
      return;
    }
    let stop: (() => void) | undefined;
    let isUnmounted = false;
    const waitIfOffline = ({ isConnected }: { isConnected: boolean }) => {
      if (!isConnected && !isUnmounted) {
        stop = addConnectivityListener((state) => state.isConnected && retry());
      }
    };
    fetchConnectivity().then(waitIfOffline, () => undefined);
    return () => {
      isUnmounted = true;
      stop?.();
    };
  }, [hasFailed, retry]);
}
