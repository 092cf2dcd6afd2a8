import { fetch as pinnedFetch, type ReactNativeSSLPinning } from 'react-native-ssl-pinning';
import type { Http, HttpAnswer, HttpRequest } from './http.types';
import { formRequest } from './httpForm';

/** The certificate "root.cer" of the native project. */
const sslPinning = { certs: ['root'] };
/** In ms, for a web page's request. */
const longestTimeout = 60_000;

export const httpRequest: Http['httpRequest'] = ({ pinned, ...request }) =>
  pinned ? askPinned(request) : askPlain(request);

export const httpUpload: Http['httpUpload'] = async (upload) =>
  ask(upload.url, await formRequest(upload));

async function ask(url: string, options: RequestInit): Promise<HttpAnswer> {
  try {
    const answer = await fetch(url, options);
    return { status: answer.status, bodyString: await answer.text() };
  } catch (cause) {
    throw unanswered(cause);
  }
}

const askPlain = ({ url, timeout, ...request }: HttpRequest) =>
  ask(url, { ...request, signal: timeout ? AbortSignal.timeout(timeout) : undefined });

async function askPinned(request: HttpRequest): Promise<HttpAnswer> {
  const { url, method, headers, body, timeout: timeoutInterval = longestTimeout } = request;
  try {
    return answerOf(
      await pinnedFetch(url, {
        method: method as ReactNativeSSLPinning.Options['method'],
        headers,
        body,
        sslPinning,
        timeoutInterval,
      }),
    );
  } catch (refusal) {
    // The library also rejects with an answer, when its status is no success.
    if (isAnswer(refusal)) {
      return answerOf(refusal);
    }
    throw unanswered(refusal);
  }
}

interface PinnedAnswer {
  status: number;
  bodyString?: string;
}

const isAnswer = (refusal: unknown): refusal is PinnedAnswer =>
  typeof refusal === 'object' &&
  refusal !== null &&
  'status' in refusal &&
  typeof refusal.status === 'number';

const answerOf = ({ status, bodyString = '' }: PinnedAnswer): HttpAnswer => ({
  status,
  bodyString,
});

const unanswered = (cause: unknown) => new TypeError('Network request failed', { cause });
