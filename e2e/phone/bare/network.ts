import { Unreachable } from '@simulator/net/Site';
import { sendNetRequest } from '@simulator/net/sendNetRequest';
import { perWorld } from '@simulator/world/perWorld';
import type { World } from '@simulator/world/World';

/** What becomes of an answer after its first half: the connection is lost, or nothing comes any more. */
export type ConnectionFault = 'lost' | 'stalled';

/** Of which addresses, and how. */
export const connectionFaults = perWorld((): Map<RegExp, ConnectionFault> => new Map());

export const findConnectionFault = (world: World, url: string) =>
  [...connectionFaults(world)].find(([place]) => place.test(url))?.[1];

/** For what can be called off: nobody waits for it any more. */
export function createCancellation() {
  let callOff = () => {};
  const calledOff = new Promise<never>((_, reject) => {
    callOff = () => reject(new Error('Canceled'));
  });
  calledOff.catch(() => undefined);
  return { calledOff, callOff };
}

interface Request {
  readonly method: string;
  readonly url: string;
  readonly headers?: Iterable<readonly [string, string]>;
  readonly body?: Uint8Array | null;
}

/** An answer whose headers have come. */
export interface Answer {
  readonly status: number;
  readonly headers: Readonly<Record<string, string>>;
  readonly firstHalf: Buffer;
  /** Fails, or never comes, when the answer breaks off. */
  readonly whole: Promise<Buffer>;
}

/** Sends a request of the phone. Fails when nobody answers. */
export async function send(
  world: World,
  { method, url, headers = [], body }: Request,
): Promise<Answer> {
  const lowerCase = [...headers].map(([name, value]) => [name.toLowerCase(), value]);
  const answer = await sendNetRequest({
    world,
    method,
    url: new URL(url),
    headers: Object.fromEntries(lowerCase),
    body: Buffer.from(body ?? []),
  }).catch((error) => {
    // The app would take any other fault for a bad network.
    if (!(error instanceof Unreachable)) {
      world.events.add({ kind: 'trouble', title: 'A request', text: `${url}: ${error}` });
    }
    throw error;
  });
  const all = Buffer.from(answer.body ?? '');
  const trouble = findConnectionFault(world, url);
  const whole = new Promise<Buffer>((resolve, reject) => {
    if (!trouble) {
      resolve(all);
    } else if (trouble === 'lost') {
      reject(new Error('unexpected end of stream'));
    }
  });
  // It may have failed before anybody asks for it.
  whole.catch(() => undefined);
  const { status, headers: told = {} } = answer;
  return { status, headers: told, firstHalf: all.subarray(0, all.length / 2), whole };
}
