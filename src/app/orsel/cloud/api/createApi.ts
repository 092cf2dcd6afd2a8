import { Config } from '@orsel/foundation/session/Config';
import { D1_HTTPClient } from '../rest/D1_HTTPClient';
import { HTTPClient } from '../rest/HTTPClient';
import type { Headers } from '../rest/httpHeader';
import type { RequestFields } from '../rest/withQuery';
import type { Call, Calls, Fields } from './call';
import type { Envelopes } from './envelopes';

/** The signal breaks the request off when nobody wants the answer any more. */
type RequestOptions = [session?: string, signal?: AbortSignal];

/** A call without needed fields can be made without a record. */
type Args<R> = keyof R extends never
  ? [request?: Record<string, never>, ...RequestOptions]
  : Partial<R> extends R
    ? [request?: R, ...RequestOptions]
    : [request: R, ...RequestOptions];

type Operation<C> =
  C extends Call<infer R, infer Data, infer Kind>
    ? (...given: Args<R>) => Promise<Envelopes<Data>[Kind]>
    : never;

/** `API.CALL({ … })` resolves to the whole envelope. */
export type Api<Table extends Calls> = { readonly [Name in keyof Table]: Operation<Table[Name]> };

type Send = (
  call: Call,
  fields: RequestFields | null,
  headers: Headers,
  signal?: AbortSignal,
) => Promise<unknown>;

/**
 * Makes a table of calls into functions of their fields. The signed-in user's session goes along
 * where a call needs one; while a user signs in or out, the caller names the session.
 */
export function createApi<Table extends Calls>(calls: Table, send: Send = sendToBackEnd) {
  const operations = Object.entries(calls).map(([name, call]) => [
    name,
    async (
      request?: RequestFields,
      session = Config.getInstance().getSessionId(),
      signal?: AbortSignal,
    ) =>
      send(
        call,
        orderFields(call.fields, request),
        call.session !== 'none' && session ? { [call.sessionHeader]: session } : {},
        signal,
      ),
  ]);
  // The rows carry the types of what travels.
  return Object.fromEntries(operations) as Api<Table>;
}

function sendToBackEnd(...[call, fields, headers, signal]: Parameters<Send>) {
  const client =
    call.envelope === 'A' ? HTTPClient.HTTPClientInstance() : D1_HTTPClient.HTTPClientInstance();
  return client[call.method](call.path, fields, headers, signal);
}

/** In the row's order and with its presets. What the row doesn't list comes last. */
function orderFields(fields: Fields, request: RequestFields = {}): RequestFields | null {
  const ordered: RequestFields = {};
  for (const name of Object.keys({ ...fields, ...request })) {
    ordered[name] = request[name] === undefined ? fields[name]?.withDefault : request[name];
  }
  return Object.keys(ordered).length > 0 ? ordered : null;
}
