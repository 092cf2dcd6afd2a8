import { Unreachable } from '@simulator/net/Site';
import { sendNetRequest } from '@simulator/net/sendNetRequest';
import { perWorld } from '@simulator/world/perWorld';
import type { World } from '@simulator/world/World';

/**
 * An HTTP response that is "lost" fails halfway, and one that is "stalled" never ends. For TCP and
 * WebSockets, both faults stop all messages.
 */
export type ConnectionFault = 'lost' | 'stalled';

/** The pattern matches a URL, or "HOST:PORT" for TCP. */
export const connectionFaults = perWorld((): Map<RegExp, ConnectionFault> => new Map());

export const findConnectionFault = (world: World, url: string) =>
  [...connectionFaults(world)].find(([pattern]) => pattern.test(url))?.[1];

/** Returns a promise for use with `Promise.race`, and a function that rejects it. */
export function createCancellation() {
  let cancel = () => {};
  const cancelled = new Promise<never>((_, reject) => {
    cancel = () => reject(new Error('Canceled'));
  });
  cancelled.catch(() => undefined);
  return { cancelled, cancel };
}

interface Request {
  readonly method: string;
  readonly url: string;
  readonly headers?: Iterable<readonly [string, string]>;
  readonly body?: Uint8Array | null;
}

/** A response whose headers have arrived. */
export interface HttpResponse {
  readonly status: number;
  readonly headers: Readonly<Record<string, string>>;
  /** Arrives even if the connection fails. */
  readonly firstHalf: Buffer;
  /** Rejects if the connection is lost. Stays pending if it stalls. */
  readonly fullBody: Promise<Buffer>;
}

/** Sends an HTTP request from the phone and applies the simulated faults. */
export async function sendHttpRequest(
  world: World,
  { method, url, headers = [], body }: Request,
): Promise<HttpResponse> {
  const lowerCaseHeaders = [...headers].map(([name, value]) => [name.toLowerCase(), value]);
  const response = await sendNetRequest({
    world,
    method,
    url: new URL(url),
    headers: Object.fromEntries(lowerCaseHeaders),
    body: Buffer.from(body ?? []),
  }).catch((error) => {
    // An error other than `Unreachable` is a bug in the simulator. The app would treat it as a network
    // failure, so this event makes the test fail.
    if (!(error instanceof Unreachable)) {
      world.events.add({ kind: 'trouble', title: 'A request', text: `${url}: ${error}` });
    }
    throw error;
  });
  const bytes = Buffer.from(response.body ?? '');
  const fault = findConnectionFault(world, url);
  const fullBody = new Promise<Buffer>((resolve, reject) => {
    if (!fault) {
      resolve(bytes);
    } else if (fault === 'lost') {
      reject(new Error('unexpected end of stream'));
    }
  });
  // Prevents an unhandled rejection if the promise rejects before the caller awaits it.
  fullBody.catch(() => undefined);
  const { status, headers: responseHeaders = {} } = response;
  return {
    status,
    headers: responseHeaders,
    firstHalf: bytes.subarray(0, bytes.length / 2),
    fullBody,
  };
}
