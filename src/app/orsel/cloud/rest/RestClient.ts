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

/** How one family of back ends wants to be spoken to. */
interface BackEnd {
  defaultHeaders(): Headers;
  envelope: EnvelopeNames;
  /** Codes that are an answer, not a failure. */
  accepted: Record<'GET' | 'POST', readonly number[]>;
  /** By their paths. */
  calls: ReadonlyMap<string, Call>;
}

interface Request {
  query?: RequestFields | null;
  body?: RequestFields | null;
  headers?: Headers;
  /** Breaks the request off when nobody wants the answer any more. */
  signal?: AbortSignal;
}

/** Requests to the back ends. Each settles once, with the whole envelope or with a failure. */
export abstract class RestClient {
  protected constructor(protected readonly backEnd: BackEnd) {}

  /** A body of null travels as such. */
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

    const attempt = async (end: AbortSignal) => {
      const headers = this.headers(request.headers);
      const value = parseResponse(
        await httpRequest({ url, method, headers, body, signal: end }),
        'POST',
      );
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

  /** The default headers go before the caller's. */
  protected headers(own?: Headers): Headers {
    return { ...own, ...this.backEnd.defaultHeaders() };
  }
}
