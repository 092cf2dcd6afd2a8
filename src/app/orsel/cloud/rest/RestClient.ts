import { EventType } from '@orsel/foundation/constants/EventType';
import { configs } from '@orsel/foundation/environment';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { httpRequest } from '@platform/http';
import { syncServerTime } from '@platform/serverTime';
import type { Call } from '../api/call';
import type { Headers } from './httpHeader';
import { logRequest, stripQuery } from './logRequest';
import { checkEnvelope, type EnvelopeNames, parseResponse } from './parseResponse';
import { requestWithRetries } from './retries';
import { type RequestFields, withQuery } from './withQuery';

/** Protocol details that differ between the clients. */
interface BackEnd {
  defaultHeaders(): Headers;
  envelope: EnvelopeNames;
  /** Result codes that don't reject the request. */
  accepted: Record<'GET' | 'POST', readonly number[]>;
  /** The REST calls by path. They say which requests must not be retried. */
  calls: ReadonlyMap<string, Call>;
}

interface Request {
  query?: RequestFields | null;
  body?: RequestFields | null;
  headers?: Headers;
  signal?: AbortSignal;
}

/** Sends requests to the back ends, and resolves to the whole envelope, e.g. {code, desc, data}. */
export abstract class RestClient {
  protected constructor(protected readonly backEnd: BackEnd) {}

  POST<Envelope>(
    path: string,
    body: RequestFields | null,
    headers?: Headers,
    signal?: AbortSignal,
  ) {
    return this.send<Envelope>('POST', path, { body, headers, signal });
  }

  GET<Envelope>(
    path: string,
    query?: RequestFields | null,
    headers?: Headers,
    signal?: AbortSignal,
  ) {
    return this.send<Envelope>('GET', path, { query, headers, signal });
  }

  protected send<Envelope>(method: 'GET' | 'POST', path: string, request: Request) {
    const { envelope, accepted, calls } = this.backEnd;
    const { signal } = request;
    const url = withQuery(configs.postUrl + path, request.query);
    const body = method === 'POST' ? JSON.stringify(request.body) : undefined;

    const attempt = async (attemptSignal: AbortSignal) => {
      const headers = this.headers(request.headers);
      const value = parseResponse(
        await httpRequest({ url, method, headers, body, signal: attemptSignal }),
      );
      // Even an envelope with an error code means that the network works.
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, true);
      syncServerTime(Object(value).time);
      return checkEnvelope<Envelope>(value, envelope, accepted[method]);
    };
    const name = `${method} ${stripQuery(path)}`;
    return logRequest(
      name,
      requestWithRetries(name, { ...calls.get(path), method, signal }, attempt),
    );
  }

  /** Callers can't replace the default headers. */
  protected headers(callerHeaders?: Headers): Headers {
    return { ...callerHeaders, ...this.backEnd.defaultHeaders() };
  }
}
