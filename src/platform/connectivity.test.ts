/*
 * Tests the phone's connectivity module against a mocked network package. The fetch sets the
 * starting state to offline, then the test plays states to two listeners and compares what each
 * was told.
 */
import { configure, fetch as fetchNetInfo } from '@react-native-community/netinfo';

type Listener = (state: { isConnected: boolean | null }) => void;
/**
 * Jest moves `jest.mock` above this line and lets its factory use outer variables only if their
 * names start with `mock`.
 */
const mockListeners = new Set<Listener>();
jest.mock('@react-native-community/netinfo', () => ({
  configure: jest.fn(),
  fetch: jest.fn(),
  addEventListener(listener: Listener) {
    mockListeners.add(listener);
    return () => mockListeners.delete(listener);
  },
}));

// Without the extension, tests get `connectivity.web.ts`.
const phoneConnectivity: typeof import('./connectivity') = jest.requireActual('./connectivity.ts');

test('notifies listeners only of changes, and sends no requests to the internet', async () => {
  jest.mocked(fetchNetInfo as () => Promise<object>).mockResolvedValue({ isConnected: false });
  expect(await phoneConnectivity.fetchConnectivity()).toEqual({ isConnected: false });
  const reported: boolean[][] = [[], []];
  for (const states of reported) {
    phoneConnectivity.addConnectivityListener(({ isConnected }) => states.push(isConnected));
  }
  // Starting from false, only the first true and the last false are changes, because null counts
  // as connected.
  for (const isConnected of [false, false, true, true, null, false]) {
    for (const notify of mockListeners) {
      notify({ isConnected });
    }
  }
  expect(reported).toEqual([
    [true, false],
    [true, false],
  ]);
  const [[settings]] = jest.mocked(configure).mock.calls as [
    [{ reachabilityShouldRun(): boolean }],
  ];
  expect(settings.reachabilityShouldRun()).toBe(false);
});
