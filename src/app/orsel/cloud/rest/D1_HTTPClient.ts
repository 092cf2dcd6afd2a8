import { configs } from '@orsel/foundation/environment';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { HttpRequest } from '@platform/http.types';
import { callsByPath } from '../api/call';
import { d1Calls } from '../api/d1Calls';
import { sanitizerCalls } from '../api/sanitizerCalls';
import { type Headers, httpHeader } from './httpHeader';
import { logRequest, stripQuery } from './logRequest';
import { checkEnvelope, parseResponse } from './parseResponse';
import { RestClient } from './RestClient';
import { requestOnce } from './retries';
import { type RequestFields, withQuery } from './withQuery';

/** A lock joins networks and saves keys while it is asked. */
const NET_CONFIG_TIMEOUT = 90_000;
const DOCUMENT_TIMEOUT = 5000;

/**
 * The client of the back ends that answer {code, desc, data}, and of a lock on its own access point,
 * which answers likewise.
 */
export class D1_HTTPClient extends RestClient {
  private static instance?: D1_HTTPClient;

  static HTTPClientInstance() {
    D1_HTTPClient.instance ??= new D1_HTTPClient();
    return D1_HTTPClient.instance;
  }

  private constructor() {
    super({
      defaultHeaders: () => httpHeader.d1_defaultHeaders(),
      envelope: { code: 'code', message: 'desc' },
      accepted: {
        POST: [
          0,
          BaseException.ERROR_HTTP_REMOTE_UNLOCK_PROCESS_TIMEOUT,
          BaseException.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED_D1,
        ],
        GET: [0],
      },
      calls: callsByPath(d1Calls, sanitizerCalls),
    });
  }

  POST_NET_CONFIG<Envelope>(
    path: string,
    body: RequestFields | null,
    headers?: Headers,
    timeout = NET_CONFIG_TIMEOUT,
  ): Promise<Envelope> {
    const request = { method: 'POST', headers: this.headers(headers), body: JSON.stringify(body) };
    return this.requestLock('POST_NET_CONFIG', path, request, timeout, [
      0,
      BaseException.ERROR_NET_CONFIG_PWD_ERROR,
    ]);
  }

  GET_NET_CONFIG<Envelope>(
    path: string,
    query?: RequestFields | null,
    headers?: Headers,
    timeout = NET_CONFIG_TIMEOUT,
  ): Promise<Envelope> {
    const request = { method: 'GET', headers: this.headers(headers) };
    return this.requestLock('GET_NET_CONFIG', withQuery(path, query), request, timeout, [0]);
  }

  /** A JSON document of the device catalogue, from object storage. */
  DOWNLOAD_TEXT_FILE(url: string): Promise<unknown> {
    const headers = { 'Content-Type': 'text/plain', 'Cache-Control': 'no-cache' };
    const document = async () =>
      parseResponse(
        await requestOnce({ url, method: 'GET', headers }, DOCUMENT_TIMEOUT),
        'DOWNLOAD_TEXT_FILE',
      );
    return logRequest(`DOWNLOAD_TEXT_FILE ${stripQuery(url)}`, document());
  }

  /** One attempt: the phone may leave the lock's network at any time. */
  private requestLock<Envelope>(
    operation: string,
    path: string,
    request: Omit<HttpRequest, 'url'>,
    timeout: number,
    accepted: readonly number[],
  ): Promise<Envelope> {
    const answer = async () => {
      const given = await requestOnce({ ...request, url: configs.configNetUrl + path }, timeout);
      return checkEnvelope<Envelope>(
        parseResponse(given, operation),
        this.backEnd.envelope,
        accepted,
      );
    };
    return logRequest(`${operation} ${stripQuery(path)}`, answer());
  }
}
