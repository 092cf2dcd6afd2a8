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
])("converts %s to the simulator's URL and back", (url, simulatorUrl) => {
  expect(toSimulatorUrl(url)).toBe(simulatorUrl);
  expect(toSimulatorUrl(simulatorUrl)).toBe(simulatorUrl);
  expect(fromSimulatorUrl(simulatorUrl)).toBe(url);
});

test("converts file URLs, and leaves data URLs and the simulator's URLs of other worlds unchanged", () => {
  expect(toSimulatorUrl('data:image/png;base64,AA==')).toBe('data:image/png;base64,AA==');
  expect(toSimulatorUrl('file:///app/caches/a.jpg')).toBe(
    'http://localhost:8090/worlds/attic/files/app/caches/a.jpg',
  );
  expect(fromSimulatorUrl('http://localhost:8090/worlds/other/net/https/cloud.example/')).toBe(
    'http://localhost:8090/worlds/other/net/https/cloud.example/',
  );
});
