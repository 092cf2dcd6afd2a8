import type { HttpRequest, HttpResponse, HttpUpload } from './http.types';
import { buildFormRequest } from './httpForm';
import { resolveUrl } from './resolveUrl';
import { startTimeout } from './startTimeout';

const DEFAULT_TIMEOUT_MS = 60_000;
const UPLOAD_TIMEOUT_MS = 180_000;

// `httpRequest` and `httpUpload` throw a TypeError "Network request failed" if there is no response. On
// phones, a platform server whose certificate isn't from the pinned authority causes the same error
// (plugins/withNetworkRules.js).

export const httpRequest = ({ url, timeout, signal, ...options }: HttpRequest) =>
  send(url, options, timeout, signal);

export const httpUpload = async (upload: HttpUpload) =>
  send(upload.url, await buildFormRequest(upload), UPLOAD_TIMEOUT_MS);

/** Removes non-ASCII characters. Headers can't contain them, but the names of some phones do. */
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
  const controller = new AbortController();
  // Ends the wait even if the phone can't abort a response that has begun.
  const aborted = new Promise<never>((_, reject) => {
    controller.signal.addEventListener('abort', () => reject(new Error('Aborted')));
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
  const response = await fetch(resolveUrl(url), options);
  return { status: response.status, bodyString: await response.text() };
}
