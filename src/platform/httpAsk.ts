import type { HttpAnswer } from './http.types';

interface AskOptions extends RequestInit {
  /** In ms. */
  timeout?: number;
}

/** `fetch`, with its answer and its failure as Http promises them. */
export async function ask(
  address: string,
  { timeout, ...options }: AskOptions,
): Promise<HttpAnswer> {
  // Phones have no AbortSignal.timeout.
  const limit = new AbortController();
  const timer = timeout ? setTimeout(() => limit.abort(), timeout) : undefined;
  try {
    const answer = await fetch(address, { ...options, signal: limit.signal });
    return { status: answer.status, bodyString: await answer.text() };
  } catch (cause) {
    throw unanswered(cause);
  } finally {
    clearTimeout(timer);
  }
}

export const unanswered = (cause: unknown) => new TypeError('Network request failed', { cause });
