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
const reached = jest.fn();

beforeAll(() => AppEventBus.addListener(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, reached));
beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
  connected();
});
afterEach(() => jest.useRealTimers());

/** Whether the phone has a network, each time it is asked; then always. */
function connected(...answers: boolean[]) {
  const fetch = jest.mocked(fetchConnectivity).mockReset().mockResolvedValue({ isConnected: true });
  for (const isConnected of answers) {
    fetch.mockResolvedValueOnce({ isConnected });
  }
}

const ok = '{"resultCode":0,"code":0,"ret":0,"data":"first"}';
const offline = new TypeError('Network request failed');

interface Attempt {
  /** In ms; never without it. */
  after?: number;
  status?: number;
  body?: string;
  failure?: Error;
}
const silent: Attempt = {};
const noNetwork: Attempt = { after: 0, failure: offline };

/** Lets the back end do these things in turn. Tells when it was asked, and how and when it ended. */
async function run(request: () => Promise<unknown>, attempts: Attempt[]) {
  const begin = Date.now();
  const asked: number[] = [];
  const left = [...attempts];
  jest.mocked(httpRequest).mockImplementation(({ signal }) => {
    asked.push(Date.now() - begin);
    const { after, status = 200, body: bodyString = ok, failure } = left.shift() ?? silent;
    return new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(offline));
      if (after !== undefined) {
        setTimeout(() => (failure ? reject(failure) : resolve({ status, bodyString })), after);
      }
    });
  });
  const end = request()
    .catch((error: unknown) => error)
    .then((outcome) => ({ asked, outcome, ended: Date.now() - begin }));
  await jest.runAllTimersAsync();
  return end;
}

const refusal = (code: number, displayMessage: string, data?: unknown) =>
  expect.objectContaining({ code, displayMessage, data });
const unusable = expect.objectContaining({ code: errorCodes.SOCKET_ERROR });
const {
  API_POST_GENERAL_LOCK_GET_DEVICE_STATUS: status,
  API_POST_GENERAL_LOCK_GET_REMOTE_LOOK_OUTSIDE_STATUS: polled,
} = GeneralLockApiPath;
const timeout = refusal(errorCodes.SOCKET_TIMEOUT_ERROR, 'Network request timeout');

test.each<[string, string, Attempt[], number[], number, unknown]>([
  ['never answers', '/api/x', [], [0, 2000, 5000], 10_000, timeout],
  ['never answers what goes once', '/api/login', [], [0], 8000, timeout],
  [
    'cannot be reached',
    '/api/x',
    [noNetwork, noNetwork, noNetwork],
    [0, 2000, 5000],
    5000,
    offline,
  ],
  ['loses the answer to what goes once', '/api/login', [noNetwork], [0], 0, offline],
  ['loses the answer to an order', '/pay/payment/createOrder', [noNetwork], [0], 0, offline],
  ['never answers what is polled', polled, [], [0], 8000, timeout],
  ['loses the answer to what is polled', polled, [noNetwork], [0], 0, offline],
  [
    'loses an answer by which an order goes',
    status,
    [noNetwork, { after: 1 }],
    [0, 2000],
    2001,
    expect.objectContaining({ data: 'first' }),
  ],
  [
    'is silent, out of reach, and silent again',
    '/api/x',
    [silent, noNetwork, silent, silent],
    [0, 2000, 4000, 7000],
    12_000,
    timeout,
  ],
  [
    'needs three seconds for each answer',
    '/api/x',
    [{ after: 3000 }, { after: 3000 }],
    [0, 2000],
    3000,
    expect.objectContaining({ data: 'first' }),
  ],
  [
    'has a fault',
    '/api/x',
    [{ after: 10, status: 500 }],
    [0],
    10,
    refusal(500, 'POST API EXCEPTION'),
  ],
  [
    'refuses',
    '/api/x',
    [{ after: 10, body: '{"resultCode":"70003","msg":"busy","data":{"a":1}}' }],
    [0],
    10,
    refusal(70003, 'busy', { a: 1 }),
  ],
  ['answers a page', '/api/x', [{ after: 10, body: '<html>' }], [0], 10, unusable],
  ['answers null', '/api/x', [{ after: 10, body: 'null' }], [0], 10, unusable],
  [
    'answers no whole code',
    '/api/x',
    [{ after: 10, body: '{"resultCode":0.5}' }],
    [0],
    10,
    unusable,
  ],
  [
    'answers half a code',
    '/api/x',
    [{ after: 10, body: '{"resultCode":"0x"}' }],
    [0],
    10,
    unusable,
  ],
])('a back end that %s', async (_, path, attempts, asked, ended, outcome) => {
  const result = await run(() => client.POST(path, {}), attempts);
  expect(result).toEqual({ asked, ended, outcome });
});

test('what goes once waits for the network, and then goes', async () => {
  connected(false, true);
  const { asked, ended } = await run(() => client.POST('/api/login', {}), [{ after: 1 }]);
  expect([asked, ended]).toEqual([[2000], 2001]);
});

/** The app is behind others meanwhile, where its timers stand still. */
const sleepAfter = (ms: number) => setTimeout(() => jest.setSystemTime(Date.now() + 60_000), ms);

test.each([
  ['/api/x', [0]],
  ['/api/login', []],
])(
  'what found no network is not sent when the phone comes out of the pocket: %s',
  async (path, asked) => {
    connected(false);
    sleepAfter(1000);
    expect(await run(() => client.POST(path, {}), [noNetwork])).toMatchObject({
      asked,
      outcome: offline,
    });
  },
);

test('an answer that came in the pocket counts', async () => {
  sleepAfter(1000);
  const { asked, outcome } = await run(() => client.POST('/api/x', {}), [{ after: 2500 }]);
  expect([asked, outcome]).toEqual([[0], expect.objectContaining({ data: 'first' })]);
});

test('an order waits until no attempt of the former one is on its way', async () => {
  const answers = [{ after: 2100 }, { after: 800 }, { after: 1 }];
  const twice = (send: () => Promise<unknown>) => run(() => send().then(send), answers);
  expect((await twice(() => client.POST('/api/x', {}))).asked).toEqual([0, 2000, 2800]);
  expect((await twice(() => client.GET('/api/x'))).asked).toEqual([0, 2000, 2100]);
});

test('who can break a request off repeats it themselves', async () => {
  const wanted = new AbortController();
  const request = () => client.GET('/api/x', null, {}, wanted.signal);
  expect(await run(request, [noNetwork])).toEqual({ asked: [0], ended: 0, outcome: offline });
  setTimeout(() => wanted.abort(), 100);
  expect(await run(request, [silent])).toEqual({ asked: [0], ended: 100, outcome: offline });
});

test('tells once that the network works, whatever the code, and only then', async () => {
  await run(() => client.GET('/api/x'), [{ after: 2500 }, { after: 1, body: '{"resultCode":1}' }]);
  expect(reached.mock.calls).toEqual([[true]]);
  await run(() => client.GET('/api/x'), [{ after: 1, status: 500 }]);
  expect(reached).toHaveBeenCalledTimes(1);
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
])('%s is an answer to %j', async (name, accepting) => {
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
  ['a lock', () => d1Client.GET_NET_CONFIG('/getWifiList'), 90_000],
  ['a document', () => d1Client.DOWNLOAD_TEXT_FILE('https://media.example/a.txt'), 5000],
  ['a binding address', () => client.GET_WITH_URL('https://www.example/j2'), 8000],
])('%s is asked once', async (_, request, ended) => {
  const outcome = refusal(errorCodes.SOCKET_TIMEOUT_ERROR, 'timeout');
  expect(await run(request, [])).toEqual({ asked: [0], ended, outcome });
  // Then the phone breaks it off.
  expect(httpRequest).toHaveBeenCalledWith(expect.objectContaining({ timeout: ended + 500 }));
});

test('a web page always learns a status', async () => {
  const ask = (method: string) => client.H5Request('/api/x', method, { a: 1 }, { own: 'header' });
  const notFound = { status: 404, bodyString: 'gone' };
  expect((await run(() => ask('GET'), [{ after: 1, status: 404, body: 'gone' }])).outcome).toEqual(
    notFound,
  );
  expect(httpRequest).toHaveBeenLastCalledWith(
    expect.objectContaining({ headers: { own: 'header' }, body: undefined }),
  );
  const { asked, outcome } = await run(() => ask('POST'), [noNetwork]);
  expect([asked.length, outcome]).toEqual([1, expect.objectContaining({ status: 9999 })]);
  expect(httpRequest).toHaveBeenLastCalledWith(expect.objectContaining({ body: '{"a":1}' }));
});

test('nothing that travels is logged', async () => {
  const secret = 'zX9q';
  const body = `{"resultCode":70003,"msg":"busy","data":{"note":"${secret}"}}`;
  const request = () => client.POST(`/api/x?note=${secret}`, { note: secret }, { note: secret });
  await run(request, [silent, noNetwork, { after: 1, body }]);
  await run(request, [{ after: 1, body: `${secret} is no JSON` }]);
  const lines = [SystemModule.Log_I, SystemModule.Log_W, SystemModule.Log_D].flatMap((log) =>
    jest.mocked(log).mock.calls.flat(),
  );
  expect(lines.join('\n')).toContain('POST /api/x: 70003 busy');
  expect(lines.join('\n')).not.toContain(secret);
});
