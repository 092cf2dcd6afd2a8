import type { IncomingMessage } from 'node:http';

const localHost = /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

function isLocalOrigin(origin: string): boolean {
  return URL.canParse(origin) && localHost.test(new URL(origin).host);
}

/**
 * True for requests from this machine. Other web sites in the browser could also reach the simulator, so the
 * origin and the host name must be local too.
 */
export function isLocalRequest(request: IncomingMessage): boolean {
  const { host = '', origin } = request.headers;
  return (
    localHost.test(host) && (origin === undefined || isLocalOrigin(origin) || isForDisplay(request))
  );
}

/**
 * True for scripts and pictures of frames without an origin, in which the app shows HTML from the cloud. In
 * `no-cors` mode, the browser doesn't let the frames read the responses.
 */
function isForDisplay({ method, headers }: IncomingMessage): boolean {
  return method === 'GET' && headers.origin === 'null' && headers['sec-fetch-mode'] === 'no-cors';
}
