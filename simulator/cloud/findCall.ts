import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { loadParts } from '../loadParts';
import type { NetRequest } from '../net/Site';
import { type CallHandler, CallHandlers } from './CallHandlers';
import { findFieldProblems, readQuery } from './fields';

export class HttpError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

interface ParsedCall {
  readonly call: CallHandler;
  readonly fields: Readonly<Record<string, unknown>>;
  readonly problems: readonly string[];
}

const credentials = `Bearer ${settings.appId}${settings.appSecret}`;

let cachedHandlers: readonly CallHandler[] | undefined;
function loadCallHandlers() {
  cachedHandlers ??= loadParts(join(__dirname, 'handlers'), CallHandlers).flatMap(
    ({ handlers }) => handlers,
  );
  return cachedHandlers;
}

/** Finds the handler for a request and reads the fields. Throws an `HttpError` if the request is invalid. */
export function findCall(request: NetRequest): ParsedCall {
  const { method, url, headers } = request;
  const endpoint = `${method} ${url.pathname}`;
  const candidates = loadCallHandlers().filter(({ row }) => row.path === url.pathname);
  if (candidates.length === 0) {
    throw new HttpError(404, `${endpoint} has no handler: see simulator/cloud/handlers`);
  }
  if (headers.authorization !== credentials) {
    throw new HttpError(401, `${endpoint} was called without the app's credentials`);
  }
  const parsedCalls = candidates
    .filter(({ row }) => row.method === method)
    .map((call) => readCall(call, request))
    // Several calls can share a path. The best match has the fewest problems, and among those the most
    // fields.
    .sort((a, b) => a.problems.length - b.problems.length || countFields(b) - countFields(a));
  const [best] = parsedCalls;
  if (!best) {
    throw new HttpError(405, `${endpoint} was called with the wrong method`);
  }
  if (best.problems.length > 0) {
    throw new HttpError(400, `${best.call.name}: ${best.problems.join(', ')}`);
  }
  return best;
}

const countFields = ({ call }: ParsedCall) => Object.keys(call.row.fields).length;

function readCall(call: CallHandler, { url, body }: NetRequest): ParsedCall {
  const { row } = call;
  if (row.method === 'GET') {
    const fields = readQuery(row, url.searchParams);
    return { call, fields, problems: findFieldProblems(row, fields) };
  }
  let parsedBody: unknown;
  try {
    parsedBody = JSON.parse(body.toString('utf8'));
  } catch {
    return { call, fields: {}, problems: ['the body is no JSON'] };
  }
  const fields = { ...(typeof parsedBody === 'object' ? parsedBody : {}) };
  return { call, fields, problems: findFieldProblems(row, fields) };
}
