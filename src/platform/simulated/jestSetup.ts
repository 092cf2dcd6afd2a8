import { WebSocket } from 'ws';
import { setSimulatedPhone } from './phone';

// Node 20 has no `WebSocket`. In component tests, jsdom has defined it already.
globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;

// For tests that only read the phone's properties. `enterWorld` replaces this phone.
setSimulatedPhone({
  os: 'android',
  apiLevel: 33,
  systemVersion: '13',
  manufacturer: 'Simulated',
  model: 'Test phone',
  productName: 'test_phone',
  appVersion: '1.0.0',
  buildNumber: '1',
  locale: 'en',
  statusBarHeight: 24,
  insets: { top: 24, bottom: 0, left: 0, right: 0 },
  launchProperties: {},
});
