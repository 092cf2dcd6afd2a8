import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { ApiException } from '@orsel/foundation/errors/ApiException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { fetchConnectivity } from '@platform/connectivity';
import { httpRequest } from '@platform/http';
import { SystemModule } from '@platform/native/SystemModule';
import { GeneralLockApiPath } from '../api/GeneralLockApiPath';
import { D1_HTTPClient } from './D1_HTTPClient';
import { HTTPClient } from './HTTPClient';

jest.mock('@platform/http', () => ({ httpRequest: jest.fn() }));
jest.mock('@platform/connectivity', () => ({ fetchConnectivity: jest.fn() }));
jest.mock('@platform/device', () => ({
  device: { os: 'android', productName: 'MODEL-100', systemVersion: '13', appVersion: '1.0.0' },
}));
jest.mock('@platform/native/SystemModule', () => ({
  SystemModule: { Log_I: jest.fn(), Log_W: jest.fn(), Log_D: jest.fn() },
}));

const client = HTTPClient.HTTPClientInstance();
const d1Client = D1_HTTPClient.HTTPClientInstance();
const onNetworkChanged = jest.fn();

beforeAll(() =>
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, onNetworkChanged),
);
beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
  mockConnectivity();
});
afterEach(() => jest.useRealTimers());

/** Sets the results of the next connectivity checks. Later checks find a connection. */
function mockConnectivity(...results: boolean[]) {
  const fetch = jest.mocked(fetchConnectivity).mockReset().mockResolvedValue({ isConnected: true });
  for (const isConnected of results) {
    fetch.mockResolvedValueOnce({ isConnected });
  }
}

const ok = '{"resultCode":0,"code":0,"ret":0,"data":"first"}';
const networkError = new TypeError('Network request failed');

interface Attempt {
  /** Milliseconds until the response. There is none if this is undefined. */
  after?: number;
  status?: number;
  body?: string;
  failure?: Error;
}
const noResponse: Attempt = {};
const noNetwork: Attempt = { after: 0, failure: networkError };

/** Sends a request to a back end that reacts to each attempt as given in `attempts`. */
async function run(request: () => Promise<unknown>, attempts: Attempt[]) {
  const start = Date.now();
  const sentAt: number[] = [];
  const remaining = [...attempts];
  jest.mocked(httpRequest).mockImplementation(({ signal }) => {
    sentAt.push(Date.now() - start);
    const { after, status = 200, body: bodyString = ok, failure } = remaining.shift() ?? noResponse;
    return new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(networkError));
      if (after !== undefined) {
        setTimeout(() => (failure ? reject(failure) : resolve({ status, bodyString })), after);
      }
    });
  });
  const end = request()
    .catch((error: unknown) => error)
    .then((outcome) => ({ sentAt, outcome, endedAt: Date.now() - start }));
  await jest.runAllTimersAsync();
  return end;
}

const apiError = (code: number, displayMessage: string, data?: unknown) =>
  expect.objectContaining({ code, displayMessage, data });
const invalidResponse = expect.objectContaining({ code: errorCodes.SOCKET_ERROR });
const {
  API_POST_GENERAL_LOCK_GET_DEVICE_STATUS: statusPath,
  API_POST_GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS: polledPath,
} = GeneralLockApiPath;
const timeout = apiError(errorCodes.SOCKET_TIMEOUT_ERROR, 'Network request timeout');

// Title, path, attempts, times at which the attempts are sent, time of the end, outcome
test.each<[string, string, Attempt[], number[], number, unknown]>([
  ['gives up after three timeouts', '/api/x', [], [0, 2000, 5000], 10_000, timeout],
  ['does not retry a login after a timeout', '/api/login', [], [0], 8000, timeout],
  [
    'gives up after three network errors',
    '/api/x',
    [noNetwork, noNetwork, noNetwork],
    [0, 2000, 5000],
    5000,
    networkError,
  ],
  ['does not retry a login after a network error', '/api/login', [noNetwork], [0], 0, networkError],
  [
    'does not retry a payment after a network error',
    '/pay/payment/createOrder',
    [noNetwork],
    [0],
    0,
    networkError,
  ],
  ['does not retry a polled request after a timeout', polledPath, [], [0], 8000, timeout],
  [
    'does not retry a polled request after a network error',
    polledPath,
    [noNetwork],
    [0],
    0,
    networkError,
  ],
  [
    'retries a status request after a network error',
    statusPath,
    [noNetwork, { after: 1 }],
    [0, 2000],
    2001,
    expect.objectContaining({ data: 'first' }),
  ],
  [
    'counts timeouts and network errors separately',
    '/api/x',
    [noResponse, noNetwork, noResponse, noResponse],
    [0, 2000, 4000, 7000],
    12_000,
    timeout,
  ],
  [
    'accepts a response to an attempt that has timed out',
    '/api/x',
    [{ after: 3000 }, { after: 3000 }],
    [0, 2000],
    3000,
    expect.objectContaining({ data: 'first' }),
  ],
  [
    'does not retry after an HTTP error',
    '/api/x',
    [{ after: 10, status: 500 }],
    [0],
    10,
    apiError(500, 'POST API EXCEPTION'),
  ],
  [
    'does not retry a refused request',
    '/api/x',
    [{ after: 10, body: '{"resultCode":"70003","msg":"busy","data":{"a":1}}' }],
    [0],
    10,
    apiError(70003, 'busy', { a: 1 }),
  ],
  ['rejects an HTML response', '/api/x', [{ after: 10, body: '<html>' }], [0], 10, invalidResponse],
  ['rejects a null response', '/api/x', [{ after: 10, body: 'null' }], [0], 10, invalidResponse],
  [
    'rejects a fractional result code',
    '/api/x',
    [{ after: 10, body: '{"resultCode":0.5}' }],
    [0],
    10,
    invalidResponse,
  ],
  [
    'rejects an invalid result code',
    '/api/x',
    [{ after: 10, body: '{"resultCode":"0x"}' }],
    [0],
    10,
    invalidResponse,
  ],
])('%s', async (_, path, attempts, sentAt, endedAt, outcome) => {
  const result = await run(() => client.POST(path, {}), attempts);
  expect(result).toEqual({ sentAt, endedAt, outcome });
});

test('sends a login request as soon as the phone is online', async () => {
  mockConnectivity(false, true);
  const { sentAt, endedAt } = await run(() => client.POST('/api/login', {}), [{ after: 1 }]);
  expect([sentAt, endedAt]).toEqual([[2000], 2001]);
});

/** Simulates an app that spends a minute in the background, where timers stand still. */
const suspendAppAfter = (ms: number) =>
  setTimeout(() => jest.setSystemTime(Date.now() + 60_000), ms);

// Most requests send their first attempt immediately. A login waits for the network first.
test.each([
  ['/api/x', [0]],
  ['/api/login', []],
])('sends no late request to %s when the app returns from the background', async (path, sentAt) => {
  mockConnectivity(false);
  suspendAppAfter(1000);
  expect(await run(() => client.POST(path, {}), [noNetwork])).toMatchObject({
    sentAt,
    outcome: networkError,
  });
});

test('accepts a response that arrived in the background', async () => {
  suspendAppAfter(1000);
  // The timeout of 2 s is overdue when the app returns, so the response gets another second (`startTimeout`).
  const { sentAt, outcome } = await run(() => client.POST('/api/x', {}), [{ after: 2500 }]);
  expect([sentAt, outcome]).toEqual([[0], expect.objectContaining({ data: 'first' })]);
});

test('a POST request waits for all attempts of the previous one, but a GET request does not', async () => {
  // The first request succeeds after 2100 ms. Its second attempt started after 2000 ms and runs until 2800 ms.
  const attempts = [{ after: 2100 }, { after: 800 }, { after: 1 }];
  const twice = (send: () => Promise<unknown>) => run(() => send().then(send), attempts);
  expect((await twice(() => client.POST('/api/x', {}))).sentAt).toEqual([0, 2000, 2800]);
  expect((await twice(() => client.GET('/api/x'))).sentAt).toEqual([0, 2000, 2100]);
});

test('does not retry requests with an abort signal', async () => {
  const controller = new AbortController();
  const request = () => client.GET('/api/x', null, {}, controller.signal);
  expect(await run(request, [noNetwork])).toEqual({
    sentAt: [0],
    endedAt: 0,
    outcome: networkError,
  });
  setTimeout(() => controller.abort(), 100);
  expect(await run(request, [noResponse])).toEqual({
    sentAt: [0],
    endedAt: 100,
    outcome: networkError,
  });
});

test('reports a working network for any result code, but not for an HTTP error', async () => {
  // The second attempt is refused, which aborts the first one before its response.
  await run(() => client.GET('/api/x'), [{ after: 2500 }, { after: 1, body: '{"resultCode":1}' }]);
  expect(onNetworkChanged.mock.calls).toEqual([[true]]);
  await run(() => client.GET('/api/x'), [{ after: 1, status: 500 }]);
  expect(onNetworkChanged).toHaveBeenCalledTimes(1);
});

const operations = {
  POST: () => client.POST('/api/x', {}),
  GET: () => client.GET('/api/x'),
  'D1 POST': () => d1Client.POST('/app/x', {}),
  'D1 GET': () => d1Client.GET('/app/x'),
  POST_NET_CONFIG: () => d1Client.POST_NET_CONFIG('/x', {}),
  GET_NET_CONFIG: () => d1Client.GET_NET_CONFIG('/x'),
};

test.each<[keyof typeof errorCodes, (keyof typeof operations)[]]>([
  ['ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED', ['POST', 'GET']],
  ['ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED', ['POST', 'GET']],
  ['ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES', ['POST']],
  ['ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK', ['GET']],
  ['ERROR_HTTP_REMOTE_UNLOCK_PROCESS_TIMEOUT', ['D1 POST']],
  ['ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1', ['D1 POST']],
  ['ERROR_NET_CONFIG_PWD_ERROR', ['POST_NET_CONFIG']],
  ['ERROR_HTTP_AUTH_EXPIRE', []],
])('accepts the code %s only in %j', async (name, accepting) => {
  const code = errorCodes[name];
  const body = JSON.stringify({ resultCode: code, code });
  const accepted = [];
  for (const [operation, request] of Object.entries(operations)) {
    const { outcome } = await run(request, [{ after: 1, body }]);
    if (!(outcome instanceof ApiException)) {
      accepted.push(operation);
    }
  }
  expect(accepted).toEqual(accepting);
});

test.each<[string, () => Promise<unknown>, number]>([
  ['a D1 lock', () => d1Client.GET_NET_CONFIG('/getWifiList'), 90_000],
  ['the object storage', () => d1Client.DOWNLOAD_TEXT_FILE('https://media.example/a.txt'), 5000],
  ['a binding URL', () => client.GET_WITH_URL('https://www.example/j2'), 8000],
])('does not retry a request to %s', async (_, request, endedAt) => {
  const outcome = apiError(errorCodes.SOCKET_TIMEOUT_ERROR, 'timeout');
  expect(await run(request, [])).toEqual({ sentAt: [0], endedAt, outcome });
  // The HTTP request is aborted shortly after the timeout. An earlier abort would look like a network error.
  expect(httpRequest).toHaveBeenCalledWith(expect.objectContaining({ timeout: endedAt + 500 }));
});

test('a web page always receives a status', async () => {
  const send = (method: string) => client.H5Request('/api/x', method, { a: 1 }, { own: 'header' });
  const notFound = { status: 404, bodyString: 'gone' };
  expect((await run(() => send('GET'), [{ after: 1, status: 404, body: 'gone' }])).outcome).toEqual(
    notFound,
  );
  expect(httpRequest).toHaveBeenLastCalledWith(
    expect.objectContaining({ headers: { own: 'header' }, body: undefined }),
  );
  const { sentAt, outcome } = await run(() => send('POST'), [noNetwork]);
  expect([sentAt.length, outcome]).toEqual([1, expect.objectContaining({ status: 9999 })]);
  expect(httpRequest).toHaveBeenLastCalledWith(expect.objectContaining({ body: '{"a":1}' }));
});

test('logs neither queries, headers nor bodies', async () => {
  const secret = 'zX9q';
  const body = `{"resultCode":70003,"msg":"busy","data":{"note":"${secret}"}}`;
  const request = () => client.POST(`/api/x?note=${secret}`, { note: secret }, { note: secret });
  await run(request, [noResponse, noNetwork, { after: 1, body }]);
  await run(request, [{ after: 1, body: `${secret} is no JSON` }]);
  const lines = [SystemModule.Log_I, SystemModule.Log_W, SystemModule.Log_D].flatMap((log) =>
    jest.mocked(log).mock.calls.flat(),
  );
  expect(lines.join('\n')).toContain('POST /api/x: 70003 busy');
  expect(lines.join('\n')).not.toContain(secret);
});
