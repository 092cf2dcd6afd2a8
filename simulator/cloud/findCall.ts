import { join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { loadParts } from '../loadParts';
import type { NetRequest } from '../net/Site';
import { type CallHandler, CallHandlers } from './CallHandlers';
import { findFieldProblems, readQuery } from './fields';

/** A request that doesn't reach any call, with the HTTP status that says so. */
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

let known: readonly CallHandler[] | undefined;
function loadCallHandlers() {
  known ??= loadParts(join(__dirname, 'handlers'), CallHandlers).flatMap(
    ({ handlers }) => handlers,
  );
  return known;
}

/** The call that a request means, with its fields; a faulty request is refused. */
export function findCall(request: NetRequest): ParsedCall {
  const { method, url, headers } = request;
  const asked = `${method} ${url.pathname}`;
  const there = loadCallHandlers().filter(({ row }) => row.path === url.pathname);
  if (there.length === 0) {
    throw new HttpError(404, `${asked} has no answer yet: see simulator/cloud/handlers`);
  }
  if (headers.authorization !== credentials) {
    throw new HttpError(401, `${asked} came without the app's credentials`);
  }
  const read = there
    .filter(({ row }) => row.method === method)
    .map((call) => readCall(call, request))
    // Several calls may share a path: the one with the most fields that the request fills is meant.
    .sort((a, b) => a.problems.length - b.problems.length || size(b) - size(a));
  const [best] = read;
  if (!best) {
    throw new HttpError(405, `${asked} is asked with the wrong method`);
  }
  if (best.problems.length > 0) {
    throw new HttpError(400, `${best.call.name}: ${best.problems.join(', ')}`);
  }
  return best;
}

const size = ({ call }: ParsedCall) => Object.keys(call.row.fields).length;

function readCall(call: CallHandler, { url, body }: NetRequest): ParsedCall {
  const { row } = call;
  if (row.method === 'GET') {
    const fields = readQuery(row, url.searchParams);
    return { call, fields, problems: findFieldProblems(row, fields) };
  }
  let given: unknown;
  try {
    given = JSON.parse(body.toString('utf8'));
  } catch {
    return { call, fields: {}, problems: ['the body is no JSON'] };
  }
  const fields = { ...(typeof given === 'object' ? given : {}) };
  return { call, fields, problems: findFieldProblems(row, fields) };
}
