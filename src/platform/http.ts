import { NativeModules } from 'react-native';
import type { Http, HttpAnswer, HttpRequest } from './http.types';
import { ask, unanswered } from './httpAsk';
import { formRequest } from './httpForm';

/** The certificate "root.cer" of the native project. */
const sslPinning = { certs: ['root'] };
/** In ms, for a web page's request. */
const longestTimeout = 60_000;
/** With these, Android ends the app where a body is missing. */
const methodsWithBody = ['POST', 'PUT', 'PATCH'];

export const httpRequest: Http['httpRequest'] = (request) => {
  const { url, pinned, ...options } = request;
  return pinned ? askPinned(request) : ask(url, options);
};

export const httpUpload: Http['httpUpload'] = async (upload) =>
  ask(upload.url, await formRequest(upload));

/**
 * Speaks with the native part of react-native-ssl-pinning. The library's own function in front of it
 * fails outside its promise when a failure comes without a text.
 */
function askPinned(request: HttpRequest): Promise<HttpAnswer> {
  const { url, method, headers = {}, timeout: timeoutInterval = longestTimeout } = request;
  const body = request.body ?? (methodsWithBody.includes(method) ? '' : undefined);
  const options = { method, headers: lowerCase(headers), body, sslPinning, timeoutInterval };
  return new Promise((resolve, reject) => {
    // An answer whose status is no success comes as a refusal.
    NativeModules.RNSslPinning.fetch(url, options, (refusal: unknown, answer: unknown) => {
      const told = answer ?? refusal;
      if (isAnswer(told)) {
        resolve({ status: told.status, bodyString: told.bodyString ?? '' });
      } else {
        reject(unanswered(told));
      }
    });
  });
}

/** The native part looks for "content-type". */
const lowerCase = (headers: Record<string, string>) =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]));

interface PinnedAnswer {
  status: number;
  bodyString?: string;
}

const isAnswer = (told: unknown): told is PinnedAnswer =>
  typeof told === 'object' && told !== null && 'status' in told && typeof told.status === 'number';
