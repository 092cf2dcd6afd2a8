import type { NetResponse } from '../net/Site';

/** Applies the `Range` header. Without it, players can't seek in a video. */
export function applyRange(response: NetResponse, range = ''): NetResponse {
  const { status, headers, body } = response;
  const [, start = '', end = ''] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  if (!start || status !== 200 || !(body instanceof Uint8Array)) {
    return response;
  }
  const first = Number(start);
  const last = Math.min(end ? Number(end) : Number.POSITIVE_INFINITY, body.length - 1);
  if (first > last) {
    return { status: 416, headers: { 'content-range': `bytes */${body.length}` } };
  }
  return {
    status: 206,
    headers: { ...headers, 'content-range': `bytes ${first}-${last}/${body.length}` },
    body: body.subarray(first, last + 1),
  };
}
