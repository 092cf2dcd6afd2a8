import {
  jsonResponse,
  type NetRequest,
  type NetResponse,
  textResponse,
  Unreachable,
} from '../net/Site';
import { ServiceError } from '../ServiceError';
import { sessions } from './accounts/Sessions';
import type { CallHandler } from './CallHandlers';
import { CloudRequest } from './CloudRequest';
import { type Fault, faults } from './Faults';
import { findCall, HttpError } from './findCall';

/** The content of a response, before it is wrapped in the envelope of its cloud. */
interface CallResult {
  readonly code: number;
  readonly message: string;
  readonly data?: unknown;
}

export async function handleCloudRequest(request: NetRequest): Promise<NetResponse> {
  const { world } = request;
  try {
    const { call, fields } = findCall(request);
    const fault = faults(world).consume(call.name);
    if (fault.unreachable) {
      throw new Unreachable();
    }
    const failure = simulateBadResponse(fault);
    if (failure) {
      world.events.add({ kind: 'call', title: call.name, text: 'simulated error' });
      return failure;
    }
    const result = simulateErrorCode(fault) ?? (await runHandler(call, fields, request));
    const text = result.code === 0 ? 'OK' : `${result.code}: ${result.message}`;
    world.events.add({ kind: 'call', title: call.name, text });
    // The request has taken effect. Only its response is lost.
    if (fault.silent) {
      return new Promise(() => undefined);
    }
    if (fault.cut) {
      throw new Unreachable();
    }
    const { delay } = fault;
    if (delay) {
      await new Promise<void>((resolve) => world.clock.schedule(delay, resolve));
    }
    return jsonResponse(wrapInEnvelope(call.row.envelope, result, world.clock.now()), nullIfEmpty);
  } catch (error) {
    if (!(error instanceof HttpError)) {
      throw error;
    }
    world.events.add({
      kind: 'trouble',
      title: 'Unexpected request to the cloud',
      text: error.message,
    });
    return textResponse(error.status, error.message);
  }
}

async function runHandler(
  { row, answer }: CallHandler,
  fields: object,
  { world, headers }: NetRequest,
): Promise<CallResult> {
  const session = sessions(world).find(headers[row.sessionHeader.toLowerCase()] ?? '');
  try {
    if (row.session === 'needed' && !session) {
      throw new ServiceError('ERROR_HTTP_AUTH_EXPIRE', 'No user is signed in');
    }
    // `findCall` has checked the fields against this row.
    const data = await answer(new CloudRequest(world, fields, session) as CloudRequest<never>);
    return { code: 0, message: 'OK', data };
  } catch (error) {
    if (error instanceof ServiceError) {
      // A `ServiceError` has all fields of a `CallResult`.
      return error;
    }
    throw error;
  }
}

function wrapInEnvelope(kind: 'A' | 'B', { code, message, data }: CallResult, time: number) {
  return kind === 'A'
    ? { resultCode: code, msg: message, data, time }
    : { code, desc: message, data };
}

/** Real back ends send null instead of empty strings and arrays. */
const nullIfEmpty = (_name: string, value: unknown) =>
  value === '' || (Array.isArray(value) && value.length === 0) ? null : value;

function simulateBadResponse({ status, nonsense }: Fault): NetResponse | undefined {
  if (status) {
    return textResponse(status, 'Simulated failure');
  }
  return nonsense ? textResponse(200, '<html>Bad gateway</html>') : undefined;
}

function simulateErrorCode({ code, data }: Fault): CallResult | undefined {
  return code === undefined ? undefined : { code, message: 'Simulated error', data };
}
