import type { IncomingMessage, ServerResponse } from 'node:http';
import { type NetResponse, textResponse, Unreachable } from '../net/Site';
import { applyRange } from './applyRange';
import { isLocalRequest } from './localRequests';
import { route, type ServerContext } from './route';

export async function answerHttp(
  context: ServerContext,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  if (!isLocalRequest(request)) {
    send(response, textResponse(403, 'The simulator serves only this machine.'));
    return;
  }
  const headers = corsHeaders(request);
  if (request.method === 'OPTIONS') {
    send(response, { status: 204, headers });
    return;
  }
  try {
    const netResponse = await route(context, request, response);
    // An event stream writes its response itself.
    if (!netResponse) {
      return;
    }
    const { headers: responseHeaders, ...rest } = applyRange(netResponse, request.headers.range);
    send(response, { ...rest, headers: { ...headers, ...responseHeaders } });
  } catch (error) {
    if (error instanceof Unreachable) {
      // Drops the connection, as if the host didn't exist.
      request.socket.destroy();
      return;
    }
    console.error(error);
    send(response, { ...textResponse(500, String(error)), headers });
  }
}

/** The app runs on another port, which the browser treats as another origin. */
function corsHeaders({ headers }: IncomingMessage): Record<string, string> {
  if (headers.origin === undefined) {
    return {};
  }
  return {
    'access-control-allow-origin': headers.origin,
    'access-control-allow-methods': 'GET, POST, PUT, HEAD',
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '*',
    // In seconds, the maximum in Chromium.
    'access-control-max-age': '7200',
    vary: 'origin',
  };
}

function send(response: ServerResponse, { status, headers, body }: NetResponse) {
  response.writeHead(status, { 'cache-control': 'no-store', ...headers });
  response.end(body);
}
