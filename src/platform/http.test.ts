import { createServer, type IncomingMessage, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { httpRequest, httpUpload } from './http';
import { setWorld } from './simulated/world';

jest.mock('./files', () => ({
  files: { readBase64: async () => Buffer.from([0, 255, 13, 10]).toString('base64') },
}));

let server: Server;
let received: { request: IncomingMessage; body: Buffer };

beforeAll(async () => {
  server = createServer(async (request, response) => {
    received = { request, body: await buffer(request) };
    if (request.url?.endsWith('/gone')) {
      request.socket.destroy();
    } else if (!request.url?.endsWith('/silent')) {
      response.writeHead(404).end('门');
    }
  });
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
  const { port } = server.address() as AddressInfo;
  setWorld({ id: 'w', simulator: `http://localhost:${port}` });
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const url = 'https://cloud.example/api/x';
const networkError = new TypeError('Network request failed');

test('returns responses with any status and throws the same error for all network failures', async () => {
  // As on phones: React Native doesn't have `AbortSignal.timeout`.
  jest.spyOn(AbortSignal, 'timeout').mockImplementation(() => {
    throw new TypeError('undefined is not a function');
  });
  await expect(httpRequest({ url, method: 'GET' })).resolves.toEqual({
    status: 404,
    bodyString: '门',
  });
  await expect(httpRequest({ url: `${url}/gone`, method: 'POST', body: '{}' })).rejects.toEqual(
    networkError,
  );
  await expect(httpRequest({ url: `${url}/silent`, method: 'GET', timeout: 20 })).rejects.toEqual(
    networkError,
  );
  const controller = new AbortController();
  const silent = httpRequest({ url: `${url}/silent`, method: 'GET', signal: controller.signal });
  controller.abort();
  await expect(silent).rejects.toEqual(networkError);

  // Imitates phones that can't abort a response that has begun.
  const text = () => new Promise<string>(() => undefined);
  jest.spyOn(globalThis, 'fetch').mockResolvedValue({ status: 200, text } as Response);
  await expect(httpRequest({ url, method: 'GET', timeout: 20 })).rejects.toEqual(networkError);
});

test('sends a valid multipart form, even with special characters in names and headers', async () => {
  await httpUpload({
    url,
    headers: { own: '小米 header', 'Content-Type': 'application/json' },
    fields: { rate: '22050', 'odd"\r\nname': '声' },
    file: { fieldName: 'file', path: '/a', name: 'voice.mp3', type: 'application/octet-stream' },
  });
  const { request, body } = received;
  const type = request.headers['content-type'] ?? '';
  expect([request.method, request.headers.own]).toEqual(['POST', 'header']);
  expect(type).toMatch(/^multipart\/form-data;charset=utf-8;/);
  const response = new Response(new Uint8Array(body), { headers: { 'Content-Type': type } });
  // The type of React Native's `FormData` isn't iterable.
  const form = (await response.formData()) as unknown as Iterable<[string, string | File]>;
  const [rate, odd, [part, file]] = [...form] as [unknown, unknown, [string, File]];
  expect([rate, odd]).toEqual([
    ['rate', '22050'],
    ['odd"\r\nname', '声'],
  ]);
  expect([part, file.name, file.type]).toEqual(['file', 'voice.mp3', 'application/octet-stream']);
  expect([...new Uint8Array(await file.arrayBuffer())]).toEqual([0, 255, 13, 10]);
});
