import { randomUUID } from 'node:crypto';
import { perWorld } from '@simulator/world/perWorld';
import type { World } from '@simulator/world/World';
import { reactModule } from '../NativeModuleMock';
import { send } from '../network';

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

interface Asked<Names = Headers> {
  method: string;
  url: string;
  headers: Names;
  data: Body;
  responseType: string;
}

const blobs = perWorld(() => new Map<string, Buffer>());

const contentOf = (world: World, { blobId, offset, size }: BlobData) =>
  (blobs(world).get(blobId) ?? Buffer.alloc(0)).subarray(offset, offset + size);

function store(world: World, bytes: Buffer): BlobData {
  const blobId = randomUUID();
  blobs(world).set(blobId, bytes);
  return { blobId, offset: 0, size: bytes.length };
}

const bytesOf = ({ string = '', base64 }: Body) =>
  base64 === undefined ? Buffer.from(string) : Buffer.from(base64, 'base64');

/**
 * What React Native's own `fetch` goes through: ReactAndroid/…/network/NetworkingModule.kt and
 * Libraries/Network/RCTNetworking.mm. An answer that breaks off fails on both.
 */
export const networking = reactModule('Networking', ({ world, os, emit }) => {
  const running = new Set<number>();
  let last = 0;

  async function run(id: number, { method, url, headers, data, responseType }: Asked) {
    running.add(id);
    const tell = (event: string, ...more: unknown[]) =>
      running.has(id) && emit(event, [id, ...more]);
    try {
      const asked = { method, url, headers, body: bytesOf(data ?? {}) };
      const answer = await send(world, asked);
      tell('didReceiveNetworkResponse', answer.status, answer.headers, url);
      const whole = await answer.whole;
      const isBlob = responseType === 'blob';
      tell('didReceiveNetworkData', isBlob ? store(world, whole) : String(whole));
      tell('didCompleteNetworkResponse', null);
    } catch (error) {
      tell('didCompleteNetworkResponse', String(error), false);
    }
    running.delete(id);
  }

  const onAndroid = (method: string, url: string, id: number, ...more: [Headers, Body, string]) => {
    const [headers, data, responseType] = more;
    run(id, { method, url, headers, data, responseType });
  };
  const onIos = (asked: Asked<Record<string, string>>, tellId: (id: number) => void) => {
    last += 1;
    tellId(last);
    run(last, { ...asked, headers: Object.entries(asked.headers) });
  };
  return {
    sendRequest: os === 'ios' ? onIos : onAndroid,
    abortRequest: (id: number) => running.delete(id),
  };
});

export const blobModule = reactModule('BlobModule', ({ world }) => ({
  getConstants: () => ({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'lumora' }),
  release: (id: string) => blobs(world).delete(id),
}));

export const fileReader = reactModule('FileReaderModule', ({ world }) => ({
  readAsText: async (blob: BlobData) => String(contentOf(world, blob)),
}));
