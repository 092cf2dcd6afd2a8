import type { D1_HTTPClient } from '../rest/D1_HTTPClient';
import type { HTTPClient } from '../rest/HTTPClient';

/** A request that was stored while the phone was offline. */
export interface StoredRequest {
  url: string;
  method: string;
  /** `paramsData` and `headers` are JSON strings. */
  paramsData: string;
  headers: string;
}

export async function replay(
  client: HTTPClient | D1_HTTPClient,
  { url, method, paramsData, headers }: StoredRequest,
): Promise<unknown> {
  return method === 'GET' || method === 'POST'
    ? client[method](url, JSON.parse(paramsData), JSON.parse(headers))
    : undefined;
}
