import { Config } from '@orsel/foundation/session/Config';
import { D1_HTTPClient } from '../rest/D1_HTTPClient';
import { HTTPClient } from '../rest/HTTPClient';
import type { Headers } from '../rest/httpHeader';
import type { RequestFields } from '../rest/withQuery';
import type { Call, Calls, Fields } from './call';
import type { EnvelopeA, EnvelopeB, Envelopes } from './envelopes';
import { readList } from './readList';

type RequestOptions = [session?: string, signal?: AbortSignal];

/** The request may be omitted if none of its fields is required. */
type Args<R> = keyof R extends never
  ? [request?: Record<string, never>, ...RequestOptions]
  : Partial<R> extends R
    ? [request?: R, ...RequestOptions]
    : [request: R, ...RequestOptions];

type Operation<C> =
  C extends Call<infer R, infer Data, infer Kind>
    ? (...args: Args<R>) => Promise<Envelopes<Data>[Kind]>
    : never;

/** `API.CALL({ … })` resolves to the whole envelope. */
export type Api<Table extends Calls> = { readonly [Name in keyof Table]: Operation<Table[Name]> };

type Send = (
  call: Call,
  fields: RequestFields | null,
  headers: Headers,
  signal?: AbortSignal,
) => Promise<EnvelopeA | EnvelopeB>;

/**
 * Creates a function for each call of a table. It sends the signed-in user's session ID if the call needs
 * one. During sign-in and sign-out, the caller passes the session ID.
 */
export function createApi<Table extends Calls>(calls: Table, send: Send = sendToBackEnd) {
  const operations = Object.entries(calls).map(([name, call]) => [
    name,
    async (
      request?: RequestFields,
      session = Config.getInstance().getSessionId(),
      signal?: AbortSignal,
    ) => {
      const envelope = await send(
        call,
        orderFields(call.fields, request),
        call.session !== 'none' && session ? { [call.sessionHeader]: session } : {},
        signal,
      );
      const { texts } = call.response;
      return texts ? { ...envelope, data: readList(envelope.data, texts) } : envelope;
    },
  ]);
  return Object.fromEntries(operations) as Api<Table>;
}

function sendToBackEnd(...[call, fields, headers, signal]: Parameters<Send>) {
  // Each client handles one response format.
  const client =
    call.envelope === 'A' ? HTTPClient.HTTPClientInstance() : D1_HTTPClient.HTTPClientInstance();
  return client[call.method]<EnvelopeA | EnvelopeB>(call.path, fields, headers, signal);
}

/** Sorts the fields as in the table and adds default values. Fields that aren't in the table come last. */
function orderFields(fields: Fields, request: RequestFields = {}): RequestFields | null {
  const ordered: RequestFields = {};
  for (const name of Object.keys({ ...fields, ...request })) {
    ordered[name] = request[name] === undefined ? fields[name]?.defaultValue : request[name];
  }
  return Object.keys(ordered).length > 0 ? ordered : null;
}
