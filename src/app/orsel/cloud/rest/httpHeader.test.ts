import { device } from '@platform/device';

jest.mock('@platform/device', () => ({ device: {} }));
jest.mock('@platform/native/SystemModule', () => ({ SystemModule: { Log_I: jest.fn() } }));

/** Loads a new copy of the module, because it caches the phone's data. */
function loadHttpHeader(phone: Partial<typeof device>) {
  Object.assign(device, { appVersion: '7.6.22', buildNumber: '812', model: 'Mate' }, phone);
  let headerModule: typeof import('./httpHeader') | undefined;
  jest.isolateModules(() => {
    headerModule = require('./httpHeader');
  });
  return headerModule?.httpHeader;
}

test.each([
  ['ios', 'iPhone14,2', '17.1.2', '14,2-17.1.2'],
  ['ios', 'iPad13,4', '17.1', '13,4-17.1'],
  ['ios', 'arm64', '17.1', 'arm64-17.1'],
  ['android', 'MODEL-100', '13', 'MODEL-100-13'],
  ['android', 'SAMPLE-P50XY', '13.0.1', 'MPLE-P50XY-13.0'],
] as const)(
  'shortens the description of %s %s with system %s to %s',
  (os, productName, systemVersion, producer) => {
    const header = loadHttpHeader({ os, productName, systemVersion });
    expect(header?.defaultHeaders().producer).toBe(producer);
    expect(header?.d1_defaultHeaders().producer).toBe(producer);
  },
);

test('main and D1 back ends receive different headers', () => {
  const header = loadHttpHeader({ os: 'android', productName: 'PGT', systemVersion: '13' });
  const common = {
    'Content-Type': 'application/json',
    producer: 'PGT-13',
    platform: '0',
    appIntVersion: '812',
    Authorization: expect.stringMatching(/^Bearer \d+[\da-f]{32}$/),
  };
  expect(header?.defaultHeaders()).toEqual({ ...common, version: '7.6.22', phoneModel: 'Mate' });
  expect(header?.d1_defaultHeaders()).toEqual({ ...common, appVersion: '7.6.22' });
});
