import type { Http, HttpAnswer } from './http.types';
import { formRequest } from './httpForm';
import { toWorld } from './simulated/network';

export const httpRequest: Http['httpRequest'] = ({ url, timeout, ...request }) =>
  ask(url, { ...request, signal: timeout ? AbortSignal.timeout(timeout) : undefined });

export const httpUpload: Http['httpUpload'] = async (upload) =>
  ask(upload.url, await formRequest(upload));

/** The simulator drops the connection where a phone would find no host. */
async function ask(url: string, options: RequestInit): Promise<HttpAnswer> {
  try {
    const answer = await fetch(toWorld(url), options);
    return { status: answer.status, bodyString: await answer.text() };
  } catch (cause) {
    throw new TypeError('Network request failed', { cause });
  }
}
