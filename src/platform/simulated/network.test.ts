import { fromSimulatorUrl, toSimulatorUrl } from './network';
import { setWorld } from './world';

beforeAll(() => setWorld({ id: 'attic', simulator: 'http://localhost:8090' }));

test.each([
  [
    'https://cloud.example/api/login?a=b%20c',
    'http://localhost:8090/worlds/attic/net/https/cloud.example/api/login?a=b%20c',
  ],
  [
    'http://192.168.4.1:80/start',
    'http://localhost:8090/worlds/attic/net/http/192.168.4.1:80/start',
  ],
  ['wss://broker.example/mqtt', 'ws://localhost:8090/worlds/attic/net/wss/broker.example/mqtt'],
  ['https://pages.example', 'http://localhost:8090/worlds/attic/net/https/pages.example'],
])('%s is reached through the simulator, and found again', (url, reached) => {
  expect(toSimulatorUrl(url)).toBe(reached);
  expect(toSimulatorUrl(reached)).toBe(reached);
  expect(fromSimulatorUrl(reached)).toBe(url);
});

test('only addresses of the network are mapped', () => {
  expect(toSimulatorUrl('data:image/png;base64,AA==')).toBe('data:image/png;base64,AA==');
  expect(toSimulatorUrl('file:///app/caches/a.jpg')).toBe(
    'http://localhost:8090/worlds/attic/files/app/caches/a.jpg',
  );
  expect(fromSimulatorUrl('http://localhost:8090/worlds/other/net/https/cloud.example/')).toBe(
    'http://localhost:8090/worlds/other/net/https/cloud.example/',
  );
});
