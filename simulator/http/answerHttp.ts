import type { IncomingMessage, ServerResponse } from 'node:http';
import { type NetResponse, textResponse, Unreachable } from '../net/Site';
import { applyRange } from './applyRange';
import { isLocalRequest } from './localRequests';
import { route, type ServerContext } from './route';

/** Answers one request of a browser or a test. */
export async function answerHttp(
  house: ServerContext,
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
    const answer = await route(house, request, response);
    if (!answer) {
      return;
    }
    const { headers: own, ...piece } = applyRange(answer, request.headers.range);
    send(response, { ...piece, headers: { ...headers, ...own } });
  } catch (error) {
    if (error instanceof Unreachable) {
      // To the browser this is a host that is not there.
      request.socket.destroy();
      return;
    }
    console.error(error);
    send(response, { ...textResponse(500, String(error)), headers });
  }
}

/** The app comes from another port than the simulator, which a browser takes for another origin. */
function corsHeaders({ headers }: IncomingMessage): Record<string, string> {
  if (headers.origin === undefined) {
    return {};
  }
  return {
    'access-control-allow-origin': headers.origin,
    'access-control-allow-methods': 'GET, POST, PUT, HEAD',
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '*',
    // As long as Chromium keeps it: each call would ask first otherwise.
    'access-control-max-age': '7200',
    vary: 'origin',
  };
}

function send(response: ServerResponse, { status, headers, body }: NetResponse) {
  response.writeHead(status, { 'cache-control': 'no-store', ...headers });
  response.end(body);
}
