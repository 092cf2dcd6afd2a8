import { jsonAnswer, type NetAnswer, type NetRequest, textAnswer, Unreachable } from '../net/Site';
import { Refusal } from '../ServiceError';
import { sessions } from './accounts/Sessions';
import type { AnsweredCall } from './CallHandlers';
import { CloudRequest } from './CloudRequest';
import { type Fault, faults } from './Faults';
import { findCall, Misdirected } from './findCall';

interface Reply {
  readonly code: number;
  readonly message: string;
  readonly data?: unknown;
}

/** One request to the back ends, from the door to the envelope. */
export async function answerCall(request: NetRequest): Promise<NetAnswer> {
  const { world } = request;
  try {
    const { call, fields } = findCall(request);
    const fault = faults(world).take(call.name);
    if (fault.unreachable) {
      throw new Unreachable();
    }
    const answer = brokenAnswer(fault);
    if (answer) {
      world.events.add({ kind: 'call', title: call.name, text: 'fails, as it was told to' });
      return answer;
    }
    const reply = toldReply(fault) ?? (await replyTo(call, fields, request));
    const text = reply.code === 0 ? 'OK' : `${reply.code}: ${reply.message}`;
    world.events.add({ kind: 'call', title: call.name, text });
    // The work is done by now: a request that the app gave up may have taken effect.
    if (fault.silent) {
      return new Promise(() => undefined);
    }
    if (fault.cut) {
      throw new Unreachable();
    }
    const { delay } = fault;
    if (delay) {
      await new Promise<void>((go) => world.clock.after(delay, go));
    }
    return jsonAnswer(inEnvelope(call.row.envelope, reply, world.clock.now()), nullIfEmpty);
  } catch (error) {
    if (!(error instanceof Misdirected)) {
      throw error;
    }
    world.events.add({ kind: 'trouble', title: 'A request to the cloud', text: error.message });
    return textAnswer(error.status, error.message);
  }
}

async function replyTo(
  { row, answer }: AnsweredCall,
  fields: object,
  { world, headers }: NetRequest,
): Promise<Reply> {
  const session = sessions(world).find(headers[row.sessionHeader.toLowerCase()] ?? '');
  try {
    if (row.session === 'needed' && !session) {
      throw new Refusal('ERROR_HTTP_AUTH_EXPIRE', 'Nobody is signed in');
    }
    // `findCall` has just held the fields against this very row.
    const data = await answer(new CloudRequest(world, fields, session) as CloudRequest<never>);
    return { code: 0, message: 'OK', data };
  } catch (error) {
    if (error instanceof Refusal) {
      return error;
    }
    throw error;
  }
}

function inEnvelope(kind: 'A' | 'B', { code, message, data }: Reply, time: number) {
  return kind === 'A'
    ? { resultCode: code, msg: message, data, time }
    : { code, desc: message, data };
}

/** A real back end writes no empty texts and lists. */
const nullIfEmpty = (_name: string, part: unknown) =>
  part === '' || (Array.isArray(part) && part.length === 0) ? null : part;

function brokenAnswer({ status, nonsense }: Fault): NetAnswer | undefined {
  if (status) {
    return textAnswer(status, 'Told to fail');
  }
  return nonsense ? textAnswer(200, '<html>Bad gateway</html>') : undefined;
}

function toldReply({ code, data }: Fault): Reply | undefined {
  return code === undefined ? undefined : { code, message: 'Told to refuse', data };
}
