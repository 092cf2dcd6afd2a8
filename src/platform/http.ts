import type { HttpAnswer, HttpRequest, HttpUpload } from './http.types';
import { formRequest } from './httpForm';
import { reachable } from './resolveUrl';
import { timeLimit } from './startTimeout';

// In ms.
/** For a request that names no limit. */
const longestTimeout = 60_000;
/** For a file, which may travel slowly. */
const longestUpload = 180_000;

// Which hosts have to show the platform's own certificate, the phone's system knows (withNetworkRules).
// Both functions reject with a TypeError "Network request failed" when there is no answer.

export const httpRequest = ({ url, timeout, signal, ...options }: HttpRequest) =>
  ask(url, options, timeout, signal);

export const httpUpload = async (upload: HttpUpload) =>
  ask(upload.url, await formRequest(upload), longestUpload);

/** No header holds other characters, but the names of some phones do. */
const sendable = (headers: Record<string, string> = {}) =>
  Object.fromEntries(
    Object.entries(headers).map(([name, value]) => [
      name,
      String(value).replace(/[^\x20-\x7e]/g, ''),
    ]),
  );

async function ask(
  address: string,
  { headers, ...options }: RequestInit & Pick<HttpRequest, 'headers'>,
  timeout = longestTimeout,
  signal?: AbortSignal,
): Promise<HttpAnswer> {
  // Phones have neither AbortSignal.timeout nor AbortSignal.any.
  const end = new AbortController();
  // Nobody waits longer, even where an answer that has begun can't be broken off.
  const brokenOff = new Promise<never>((_, reject) => {
    end.signal.addEventListener('abort', () => reject(new Error('Broken off')));
  });
  const breakOff = () => end.abort();
  const callOff = timeLimit(timeout, breakOff);
  signal?.addEventListener('abort', breakOff);
  if (signal?.aborted) {
    breakOff();
  }
  try {
    const request = { ...options, headers: sendable(headers), signal: end.signal };
    return await Promise.race([answerTo(address, request), brokenOff]);
  } catch (cause) {
    throw new TypeError('Network request failed', { cause });
  } finally {
    callOff();
    signal?.removeEventListener('abort', breakOff);
  }
}

async function answerTo(address: string, options: RequestInit): Promise<HttpAnswer> {
  const answer = await fetch(reachable(address), options);
  return { status: answer.status, bodyString: await answer.text() };
}
