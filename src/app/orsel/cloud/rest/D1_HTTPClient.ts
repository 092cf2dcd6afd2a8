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

/** The lock joins a Wi-Fi network or saves keys before it answers. */
const NET_CONFIG_TIMEOUT_MS = 90_000;
const DOCUMENT_TIMEOUT_MS = 5000;

/**
 * Client of the back ends that respond with {code, desc, data}. A D1 lock uses the same format on its
 * hotspot.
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

  /** Sends a POST request to the D1 lock whose hotspot the phone has joined. */
  POST_NET_CONFIG<Envelope>(
    path: string,
    body: RequestFields | null,
    headers?: Headers,
    timeout = NET_CONFIG_TIMEOUT_MS,
  ): Promise<Envelope> {
    const request = { method: 'POST', headers: this.headers(headers), body: JSON.stringify(body) };
    return this.requestLock('POST_NET_CONFIG', path, request, timeout, [
      0,
      BaseException.ERROR_NET_CONFIG_PWD_ERROR,
    ]);
  }

  /** Sends a GET request to the D1 lock whose hotspot the phone has joined. */
  GET_NET_CONFIG<Envelope>(
    path: string,
    query?: RequestFields | null,
    headers?: Headers,
    timeout = NET_CONFIG_TIMEOUT_MS,
  ): Promise<Envelope> {
    const request = { method: 'GET', headers: this.headers(headers) };
    return this.requestLock('GET_NET_CONFIG', withQuery(path, query), request, timeout, [0]);
  }

  /** Downloads a JSON document, such as a device profile. */
  DOWNLOAD_TEXT_FILE(url: string): Promise<unknown> {
    const headers = { 'Content-Type': 'text/plain', 'Cache-Control': 'no-cache' };
    const download = async () =>
      parseResponse(
        await requestOnce({ url, method: 'GET', headers }, DOCUMENT_TIMEOUT_MS),
        'DOWNLOAD_TEXT_FILE',
      );
    return logRequest(`DOWNLOAD_TEXT_FILE ${stripQuery(url)}`, download());
  }

  /** Doesn't retry, because the phone may leave the lock's hotspot at any time. */
  private requestLock<Envelope>(
    operation: string,
    path: string,
    request: Omit<HttpRequest, 'url'>,
    timeout: number,
    accepted: readonly number[],
  ): Promise<Envelope> {
    const send = async () => {
      const response = await requestOnce({ ...request, url: configs.configNetUrl + path }, timeout);
      return checkEnvelope<Envelope>(
        parseResponse(response, operation),
        this.backEnd.envelope,
        accepted,
      );
    };
    return logRequest(`${operation} ${stripQuery(path)}`, send());
  }
}
