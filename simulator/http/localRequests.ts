import type { IncomingMessage } from 'node:http';

const ownHost = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/** A page of this machine, such as the app's own. */
function isLocalOrigin(origin: string): boolean {
  return URL.canParse(origin) && ownHost.test(new URL(origin).host);
}

/**
 * The simulator serves this machine only. A web site from elsewhere that is open in the browser
 * could reach it too, so the page that asks and the name by which it asks have to be local as well.
 */
export function isLocalRequest(request: IncomingMessage): boolean {
  const { host = '', origin } = request.headers;
  return (
    ownHost.test(host) && (origin === undefined || isLocalOrigin(origin) || isForDisplay(request))
  );
}

/**
 * The app shows HTML of the cloud in frames without an origin. These get their scripts and pictures,
 * which a page can show but not read.
 */
function isForDisplay({ method, headers }: IncomingMessage): boolean {
  return method === 'GET' && headers.origin === 'null' && headers['sec-fetch-mode'] === 'no-cors';
}
