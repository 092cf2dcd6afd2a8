import {
  addEventListener,
  configure,
  fetch,
  type NetInfoState,
} from '@react-native-community/netinfo';
import type { Connectivity } from './connectivity.types';

let isSetUp = false;
/** What the phone said last, to anybody. */
let latest = true;

/** On iPhones the package would ask Google every few seconds whether the internet answers. */
function setUp() {
  if (!isSetUp) {
    isSetUp = true;
    configure({ reachabilityShouldRun: () => false });
  }
}

/** The phone doesn't know its state for a moment after the start: that counts as connected. */
function hear({ isConnected }: NetInfoState): boolean {
  latest = isConnected ?? true;
  return latest;
}

export async function fetchConnectivity(): Promise<Connectivity> {
  setUp();
  return { isConnected: hear(await fetch()) };
}

/** Of changes. The package tells the same state many times. */
export function addConnectivityListener(handler: (state: Connectivity) => void): () => void {
  setUp();
  let told = latest;
  return addEventListener((state) => {
    const isConnected = hear(state);
    if (isConnected !== told) {
      told = isConnected;
      handler({ isConnected });
    }
  });
}
