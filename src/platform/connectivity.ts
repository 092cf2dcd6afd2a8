import {
  addEventListener,
  configure,
  fetch as fetchNetInfo,
  type NetInfoState,
} from '@react-native-community/netinfo';
import type { Connectivity } from './connectivity.types';

let isConfigured = false;
let wasConnected = true;

/** Stops the package from regularly sending a request to Google on iOS. */
function configureOnce() {
  if (!isConfigured) {
    isConfigured = true;
    configure({ reachabilityShouldRun: () => false });
  }
}

/** Stores the state. `isConnected` is null (unknown) right after the start, which counts as connected. */
function handleState({ isConnected }: NetInfoState): boolean {
  wasConnected = isConnected ?? true;
  return wasConnected;
}

export async function fetchConnectivity(): Promise<Connectivity> {
  configureOnce();
  return { isConnected: handleState(await fetchNetInfo()) };
}

/** Reports only changes. The package repeats the same state many times. */
export function addConnectivityListener(handler: (state: Connectivity) => void): () => void {
  configureOnce();
  let lastReported = wasConnected;
  return addEventListener((state) => {
    const isConnected = handleState(state);
    if (isConnected !== lastReported) {
      lastReported = isConnected;
      handler({ isConnected });
    }
  });
}
