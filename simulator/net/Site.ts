import type { WebSocket } from 'ws';
import type { World } from '../world/World';

export interface NetRequest {
  readonly world: World;
  readonly method: string;
  readonly url: URL;
  /** Names are in lower case. */
  readonly headers: Readonly<Record<string, string | undefined>>;
  readonly body: Buffer;
}

export interface NetResponse {
  readonly status: number;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array;
}

/** Thrown if the phone can't reach the server, or loses the response. */
export class Unreachable extends Error {}

interface SiteHandlers {
  answer?(request: NetRequest): NetResponse | Promise<NetResponse>;
  connect?(world: World, socket: WebSocket): void;
}

/** A server on the simulated internet. */
export class Site {
  constructor(
    private readonly urlPrefixes: readonly string[],
    readonly handlers: SiteHandlers,
  ) {}

  /** Returns the length of the longest prefix that matches the URL, or 0. */
  matchLength({ href }: URL): number {
    return Math.max(
      0,
      ...this.urlPrefixes.filter((prefix) => href.startsWith(prefix)).map(lengthOf),
    );
  }
}

const lengthOf = (text: string) => text.length;

/**
 * Creates a site for all URLs that start with one of the prefixes, such as "https://HOST/PATH/". If several
 * sites match a URL, the one with the longest prefix responds.
 */
export const site = (urlPrefixes: readonly string[], handlers: SiteHandlers) =>
  new Site(urlPrefixes, handlers);

export const jsonResponse = (
  value: unknown,
  replacer?: (name: string, part: unknown) => unknown,
): NetResponse => ({
  status: 200,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: JSON.stringify(value, replacer),
});

export const textResponse = (status: number, body: string): NetResponse => ({
  status,
  headers: { 'content-type': 'text/plain; charset=utf-8' },
  body,
});
