import {
  addEventListener,
  configure,
  fetch,
  type NetInfoState,
} from '@react-native-community/netinfo';
import type { Connectivity } from './connectivity.types';

let isConfigured = false;
/** What the phone said last, to anybody. */
let lastIsConnected = true;

/** On iPhones the package would ask Google every few seconds whether the internet answers. */
function configureOnce() {
  if (!isConfigured) {
    isConfigured = true;
    configure({ reachabilityShouldRun: () => false });
  }
}

/** The phone doesn't know its state for a moment after the start: that counts as connected. */
function handleState({ isConnected }: NetInfoState): boolean {
  lastIsConnected = isConnected ?? true;
  return lastIsConnected;
}

export async function fetchConnectivity(): Promise<Connectivity> {
  configureOnce();
  return { isConnected: handleState(await fetch()) };
}

/** Of changes. The package tells the same state many times. */
export function addConnectivityListener(handler: (state: Connectivity) => void): () => void {
  configureOnce();
  let lastReported = lastIsConnected;
  return addEventListener((state) => {
    const isConnected = handleState(state);
    if (isConnected !== lastReported) {
      lastReported = isConnected;
      handler({ isConnected });
    }
  });
}
