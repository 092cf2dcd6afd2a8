/*
 * Runs the requests of React Native's `fetch` through the simulated network and reports their
 * progress as events. Both platforms' `sendRequest` variants end in `run`, which emits the
 * response, the data and the completion in this order, each with the request ID. Binary responses
 * go into `blobs`, and the app only receives a reference to them. `fileReader` resolves such a
 * reference to text, and `blobModule` releases it.
 */
import { randomUUID } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import type { World } from '@simulator/world/World';
import { reactModule } from '../NativeModuleMock';
import { sendHttpRequest } from '../network';

interface BlobData {
  blobId: string;
  offset: number;
  size: number;
}

interface Body {
  string?: string;
  base64?: string;
}

type Headers = [name: string, value: string][];

interface RequestOptions<HeaderFormat = Headers> {
  method: string;
  url: string;
  headers: HeaderFormat;
  data: Body;
  responseType: string;
}

const blobs = perWorld(() => new Map<string, Buffer>());

/**
 * An unknown or released blob reads as empty instead of throwing. A reference may cover just a
 * part: `offset` 2 and `size` 3 give the bytes 2 to 4.
 */
const readBlob = (world: World, { blobId, offset, size }: BlobData) =>
  (blobs(world).get(blobId) ?? Buffer.alloc(0)).subarray(offset, offset + size);

function storeBlob(world: World, bytes: Buffer): BlobData {
  const blobId = randomUUID();
  blobs(world).set(blobId, bytes);
  return { blobId, offset: 0, size: bytes.length };
}

/**
 * `base64` takes precedence over `string`. If both are missing, the body is an empty buffer.
 */
const encodeBody = ({ string = '', base64 }: Body) =>
  base64 === undefined ? Buffer.from(string) : Buffer.from(base64, 'base64');

/**
 * Mocks the native side of React Native's `fetch` (ReactAndroid/…/network/NetworkingModule.kt,
 * Libraries/Network/RCTNetworking.mm).
 */
export const networking = reactModule('Networking', ({ world, os, emit }) => {
  // IDs of the requests that may still emit events.
  const running = new Set<number>();
  let lastRequestId = 0;

  async function run(id: number, { method, url, headers, data, responseType }: RequestOptions) {
    running.add(id);
    // An aborted request isn't stopped in the network. It runs on, but its remaining events are
    // dropped here because its ID is gone from `running`.
    const emitIfRunning = (event: string, ...rest: unknown[]) =>
      running.has(id) && emit(event, [id, ...rest]);
    try {
      const request = { method, url, headers, body: encodeBody(data ?? {}) };
      const response = await sendHttpRequest(world, request);
      emitIfRunning('didReceiveNetworkResponse', response.status, response.headers, url);
      const body = await response.fullBody;
      const isBlob = responseType === 'blob';
      emitIfRunning('didReceiveNetworkData', isBlob ? storeBlob(world, body) : String(body));
      emitIfRunning('didCompleteNetworkResponse', null);
    } catch (error) {
      // Covers a request that fails at once as well as a body that breaks off. In the second case,
      // the app has already received the status and the headers.
      emitIfRunning('didCompleteNetworkResponse', String(error), /* isTimeout */ false);
    }
    running.delete(id);
  }

  const sendOnAndroid = (
    method: string,
    url: string,
    id: number,
    ...rest: [Headers, Body, string]
  ) => {
    // On Android, the caller chooses the request ID and passes it in.
    const [headers, data, responseType] = rest;
    run(id, { method, url, headers, data, responseType });
  };
  const sendOnIos = (
    request: RequestOptions<Record<string, string>>,
    onRequestId: (id: number) => void,
  ) => {
    lastRequestId += 1;
    // On iOS, the ID is assigned here. The app gets it before the request starts, so it can match
    // the first event to its request.
    onRequestId(lastRequestId);
    run(lastRequestId, { ...request, headers: Object.entries(request.headers) });
  };
  return {
    sendRequest: os === 'ios' ? sendOnIos : sendOnAndroid,
    abortRequest: (id: number) => running.delete(id),
  };
});

export const blobModule = reactModule('BlobModule', ({ world }) => ({
  getConstants: () => ({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'lumora' }),
  release: (id: string) => blobs(world).delete(id),
}));

export const fileReader = reactModule('FileReaderModule', ({ world }) => ({
  readAsText: async (blob: BlobData) => String(readBlob(world, blob)),
}));
