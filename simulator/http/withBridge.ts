import type { NetResponse } from '../net/Site';

const bridge = '<script src="/pageBridge.js"></script>';

/** Adds the script that connects a web page to the app. On a phone, the web view does that. */
export function withBridge(answer: NetResponse): NetResponse {
  if (!answer.headers?.['content-type']?.startsWith('text/html')) {
    return answer;
  }
  const html = Buffer.from(answer.body ?? '').toString('utf8');
  // Must follow the doctype, or the browser switches to quirks mode.
  return { ...answer, body: html.replace(/^\s*(<!doctype[^>]*>)?/i, `$&${bridge}`) };
}
