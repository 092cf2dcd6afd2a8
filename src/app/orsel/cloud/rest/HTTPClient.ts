import { EventType } from '@orsel/foundation/constants/EventType';
import { configs } from '@orsel/foundation/environment';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { httpRequest, httpUpload } from '@platform/http';
import type { HttpResponse } from '@platform/http.types';
import { callsByPath } from '../api/call';
import type { EnvelopeA, EnvelopeC } from '../api/envelopes';
import { generalLockCalls } from '../api/generalLockCalls';
import { orselAccountCalls } from '../api/orselAccountCalls';
import { orselLockCalls } from '../api/orselLockCalls';
import { paymentCalls } from '../api/paymentCalls';
import { themeCalls } from '../api/themeCalls';
import { type Headers, httpHeader } from './httpHeader';
import { logRequest, stripQuery } from './logRequest';
import { checkEnvelope, isSuccess, parseJson, parseResponse } from './parseResponse';
import { RestClient } from './RestClient';
import { requestOnce, SINGLE_ATTEMPT_TIMEOUT_MS } from './retries';

export interface Upload {
  formData: Record<string, string>;
  /** Path of the file on the phone. */
  path: string;
  fileName: string;
}

/** Client of the back ends that respond with {resultCode, msg, data}. */
export class HTTPClient extends RestClient {
  private static instance?: HTTPClient;

  static HTTPClientInstance() {
    HTTPClient.instance ??= new HTTPClient();
    return HTTPClient.instance;
  }

  private constructor() {
    const alreadyProcessed = [
      BaseException.ERROR_HTTP_REMOTE_UNLOCK_TASK_CLOSED,
      BaseException.ERROR_HTTP_REMOTE_UNLOCK_HAS_BEEN_PROCESSED,
    ];
    super({
      defaultHeaders: () => httpHeader.defaultHeaders(),
      envelope: { code: 'resultCode', message: 'msg' },
      accepted: {
        POST: [0, ...alreadyProcessed, BaseException.ERROR_HTTP_REVOKE_ACCOUNT_HAS_DEVICES],
        GET: [0, ...alreadyProcessed, BaseException.ERROR_HTTP_REMOTE_UNLOCK_TASK_ERROR_ACK],
      },
      calls: callsByPath(
        orselAccountCalls,
        orselLockCalls,
        generalLockCalls,
        themeCalls,
        paymentCalls,
      ),
    });
  }

  /**
   * Sends a web page's request with the page's headers only, and without retries. Rejects with an object that
   * has a `status`, which is 9999 if there was no response.
   */
  async H5Request(path: string, method: string, body: unknown, headers: Headers) {
    const request = httpRequest({
      url: configs.postUrl + path,
      method,
      headers,
      body: method === 'POST' ? JSON.stringify(body) : undefined,
    }).catch((error: Error) => Promise.reject(Object.assign(error, { status: 9999 })));
    return logRequest(`H5Request ${stripQuery(path)}`, request.then(requireSuccessStatus));
  }

  /** Requests a URL outside the back ends. Omits the default headers, because they identify the app. */
  GET_WITH_URL(url: string): Promise<EnvelopeC> {
    const request = requestOnce({ url, method: 'GET' }, SINGLE_ATTEMPT_TIMEOUT_MS);
    // The URL comes from a scanned code and may contain a secret, so it isn't logged.
    return logRequest(
      'GET_WITH_URL',
      request.then((response) =>
        checkEnvelope(parseResponse(response, 'GET_WITH_URL'), { code: 'ret', message: 'error' }),
      ),
    );
  }

  /** Doesn't retry, because an upload may take minutes. */
  uploadFile<Data>(path: string, { formData, path: file, fileName }: Upload, headers?: Headers) {
    const request = httpUpload({
      url: configs.postUrl + path,
      headers: this.headers(headers),
      fields: formData,
      file: { fieldName: 'file', path: file, name: fileName, type: 'application/octet-stream' },
    });
    return logRequest(
      `uploadFile ${path}`,
      request.then(({ bodyString }) =>
        checkEnvelope<EnvelopeA<Data>>(parseJson(bodyString), {
          code: 'resultCode',
          // For uploads, this back end puts the message into `error` instead of `msg`.
          message: 'error',
        }),
      ),
    );
  }
}

function requireSuccessStatus(response: HttpResponse) {
  if (!isSuccess(response.status)) {
    return Promise.reject(response);
  }
  // The response shows that the network works.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NET_WORK_CHANGED, true);
  return response;
}
