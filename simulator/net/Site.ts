import type { WebSocket } from 'ws';
import type { World } from '../world/World';

/** A request of the simulated phone. */
export interface NetRequest {
  readonly world: World;
  readonly method: string;
  /** As the phone sees it: https://HOST/PATH. */
  readonly url: URL;
  /** By lower-case name. */
  readonly headers: Readonly<Record<string, string | undefined>>;
  readonly body: Buffer;
}

export interface NetResponse {
  readonly status: number;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array;
}

/** Thrown where a real phone would get no answer from anybody. */
export class Unreachable extends Error {}

interface SiteHandlers {
  /** For http:// and https:// addresses. */
  answer?(request: NetRequest): NetResponse | Promise<NetResponse>;
  /** For ws:// and wss:// addresses. */
  connect?(world: World, socket: WebSocket): void;
}

/** Answers for some addresses of the simulated internet. */
export class Site {
  constructor(
    private readonly urlPrefixes: readonly string[],
    readonly handlers: SiteHandlers,
  ) {}

  /** How much of an address this site names; 0 when it is not one of its own. */
  matchLength({ href }: URL): number {
    return Math.max(0, ...this.urlPrefixes.filter((one) => href.startsWith(one)).map(length));
  }
}

const length = (text: string) => text.length;

/**
 * `beginnings` are scheme and host and as much of the path as matters, with a final "/". Where
 * several sites answer for an address, the one that names most of it does.
 */
export const site = (beginnings: readonly string[], talk: SiteHandlers) =>
  new Site(beginnings, talk);

export const jsonResponse = (
  value: unknown,
  write?: (name: string, part: unknown) => unknown,
): NetResponse => ({
  status: 200,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: JSON.stringify(value, write),
});

export const textResponse = (status: number, body: string): NetResponse => ({
  status,
  headers: { 'content-type': 'text/plain; charset=utf-8' },
  body,
});
