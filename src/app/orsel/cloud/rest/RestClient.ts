import { EventType } from '@orsel/foundation/constants/EventType';
import { configs } from '@orsel/foundation/environment';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { httpRequest } from '@platform/http';
import { untilAnswered, within } from './attempts';
import type { Headers } from './httpHeader';
import { logged, withoutQuery } from './logged';
import { type EnvelopeNames, jsonOf, openEnvelope } from './openEnvelope';
import { type RequestFields, withQuery } from './withQuery';

/** In ms. A request that is broken off looks as if there were no network; the time-out goes first. */
const TIME_TO_TELL = 500;

/** How one family of back ends wants to be spoken to. */
interface Family {
  defaultHeaders(): Headers;
  envelope: EnvelopeNames;
  /** Codes that are an answer, not a failure. */
  accepted: Record<'GET' | 'POST', readonly number[]>;
  sentOnce: ReadonlySet<string>;
}

interface Request {
  query?: RequestFields | null;
  body?: RequestFields | null;
  headers?: Headers;
  pinned: boolean;
}

/** Requests to the back ends. Each settles once, with the whole envelope or with a failure. */
export abstract class RestClient {
  protected constructor(protected readonly family: Family) {}

  /** Whether a request is not sent again after a time-out. */
  isOnceRequest(path: string) {
    return this.family.sentOnce.has(path);
  }

  /** A body of null travels as such. */
  POST<Envelope>(path: string, body: RequestFields | null, headers?: Headers) {
    return this.send<Envelope>('POST', path, { body, headers, pinned: true });
  }

  GET<Envelope>(path: string, query?: RequestFields | null, headers?: Headers) {
    return this.send<Envelope>('GET', path, { query, headers, pinned: true });
  }

  protected send<Envelope>(method: 'GET' | 'POST', path: string, request: Request) {
    const { envelope, accepted } = this.family;
    const url = withQuery(configs.postUrl + path, request.query);
    const body = method === 'POST' ? JSON.stringify(request.body) : undefined;

    const attempt = async (timeout: number) => {
      const headers = this.headers(request.headers);
      const { pinned } = request;
      const answer = await within(
        timeout,
        httpRequest({ url, method, headers, body, pinned, timeout: timeout + TIME_TO_TELL }),
        'Network request timeout',
      );
      const value = jsonOf(answer, 'POST');
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, true);
      return openEnvelope<Envelope>(value, envelope, accepted[method]);
    };
    const name = `${method} ${withoutQuery(path)}`;
    return logged(name, untilAnswered(name, this.isOnceRequest(path), attempt));
  }

  /** The default headers go before the caller's. */
  protected headers(own?: Headers): Headers {
    return { ...own, ...this.family.defaultHeaders() };
  }
}
