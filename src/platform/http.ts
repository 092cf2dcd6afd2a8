import type { HttpRequest, HttpResponse, HttpUpload } from './http.types';
import { buildFormRequest } from './httpForm';
import { resolveUrl } from './resolveUrl';
import { startTimeout } from './startTimeout';

// In ms.
/** For a request that names no limit. */
const DEFAULT_TIMEOUT_MS = 60_000;
/** For a file, which may travel slowly. */
const UPLOAD_TIMEOUT_MS = 180_000;

// Which hosts have to show the platform's own certificate, the phone's system knows (withNetworkRules).
// Both functions reject with a TypeError "Network request failed" when there is no answer.

export const httpRequest = ({ url, timeout, signal, ...options }: HttpRequest) =>
  send(url, options, timeout, signal);

export const httpUpload = async (upload: HttpUpload) =>
  send(upload.url, await buildFormRequest(upload), UPLOAD_TIMEOUT_MS);

/** No header holds other characters, but the names of some phones do. */
const toAsciiHeaders = (headers: Record<string, string> = {}) =>
  Object.fromEntries(
    Object.entries(headers).map(([name, value]) => [
      name,
      String(value).replace(/[^\x20-\x7e]/g, ''),
    ]),
  );

async function send(
  url: string,
  { headers, ...options }: RequestInit & Pick<HttpRequest, 'headers'>,
  timeout = DEFAULT_TIMEOUT_MS,
  signal?: AbortSignal,
): Promise<HttpResponse> {
  // Phones have neither AbortSignal.timeout nor AbortSignal.any.
  const controller = new AbortController();
  // Nobody waits longer, even where an answer that has begun can't be broken off.
  const aborted = new Promise<never>((_, reject) => {
    controller.signal.addEventListener('abort', () => reject(new Error('Broken off')));
  });
  const abort = () => controller.abort();
  const cancelTimeout = startTimeout(timeout, abort);
  signal?.addEventListener('abort', abort);
  if (signal?.aborted) {
    abort();
  }
  try {
    const request = { ...options, headers: toAsciiHeaders(headers), signal: controller.signal };
    return await Promise.race([fetchResponse(url, request), aborted]);
  } catch (cause) {
    throw new TypeError('Network request failed', { cause });
  } finally {
    cancelTimeout();
    signal?.removeEventListener('abort', abort);
  }
}

async function fetchResponse(url: string, options: RequestInit): Promise<HttpResponse> {
  const answer = await fetch(resolveUrl(url), options);
  return { status: answer.status, bodyString: await answer.text() };
}
