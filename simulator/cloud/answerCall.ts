/*
 * Takes a request to the simulated back ends from lookup to response. `findCall` yields the
 * handler and its fields, an active fault may replace or hold back the outcome, and the handler's
 * reply is wrapped in the envelope that the call's row names. A `ServiceError` becomes a reply
 * with its error code and an `HttpError` a text response with its status; other errors are
 * rethrown.
 */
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

interface Reply {
  readonly code: number;
  readonly message: string;
  readonly data?: unknown;
}

/** One request to the back ends, from the door to the envelope. */
export async function answerCall(request: NetRequest): Promise<NetResponse> {
  const { world } = request;
  try {
    const { call, fields } = findCall(request);
    // Requests that `findCall` rejects don't get this far, so they use up none of the fault's
    // `times`.
    const fault = faults(world).consume(call.name);
    if (fault.unreachable) {
      throw new Unreachable();
    }
    const answer = injectedResponse(fault);
    if (answer) {
      world.events.add({ kind: 'call', title: call.name, text: 'fails, as it was told to' });
      return answer;
    }
    // With an injected code, even 0, the handler doesn't run and nothing takes effect.
    const reply = injectedReply(fault) ?? (await runHandler(call, fields, request));
    const text = reply.code === 0 ? 'OK' : `${reply.code}: ${reply.message}`;
    world.events.add({ kind: 'call', title: call.name, text });
    // The work is done by now: a request that the app gave up may have taken effect.
    if (fault.silent) {
      // This promise never settles, so the caller waits until it gives up.
      return new Promise(() => undefined);
    }
    if (fault.cut) {
      throw new Unreachable();
    }
    const { delay } = fault;
    // The wait runs on the world's clock and comes before the envelope is built, so the envelope's
    // `time` includes the delay.
    if (delay) {
      await new Promise<void>((go) => world.clock.schedule(delay, go));
    }
    return jsonResponse(wrapInEnvelope(call.row.envelope, reply, world.clock.now()), nullIfEmpty);
  } catch (error) {
    if (!(error instanceof HttpError)) {
      throw error;
    }
    world.events.add({ kind: 'trouble', title: 'A request to the cloud', text: error.message });
    return textResponse(error.status, error.message);
  }
}

async function runHandler(
  { row, answer }: CallHandler,
  fields: object,
  { world, headers }: NetRequest,
): Promise<Reply> {
  // The session is looked up even if the row doesn't need one, so that such a handler can still
  // use it.
  const session = sessions(world).find(headers[row.sessionHeader.toLowerCase()] ?? '');
  try {
    if (row.session === 'needed' && !session) {
      throw new ServiceError('ERROR_HTTP_AUTH_EXPIRE', 'Nobody is signed in');
    }
    // `findCall` has just held the fields against this very row.
    const data = await answer(new CloudRequest(world, fields, session) as CloudRequest<never>);
    return { code: 0, message: 'OK', data };
  } catch (error) {
    if (error instanceof ServiceError) {
      // The error itself serves as the reply, so a refusal is logged and wrapped just like a
      // success.
      return error;
    }
    throw error;
  }
}

function wrapInEnvelope(kind: 'A' | 'B', { code, message, data }: Reply, time: number) {
  return kind === 'A'
    ? { resultCode: code, msg: message, data, time }
    : { code, desc: message, data };
}

/** A real back end writes no empty texts and lists. */
const nullIfEmpty = (_name: string, part: unknown) =>
  part === '' || (Array.isArray(part) && part.length === 0) ? null : part;

function injectedResponse({ status, nonsense }: Fault): NetResponse | undefined {
  // `status` wins if both are set. Nonsense comes with status 200, so only parsing the body
  // reveals the failure.
  if (status) {
    return textResponse(status, 'Told to fail');
  }
  return nonsense ? textResponse(200, '<html>Bad gateway</html>') : undefined;
}

function injectedReply({ code, data }: Fault): Reply | undefined {
  return code === undefined ? undefined : { code, message: 'Told to refuse', data };
}
