import type { NetResponse } from '../net/Site';

const bridge = '<script src="/pageBridge.js"></script>';

/** Adds the script that connects a web page to the app. On a phone, the web view does that. */
export function withBridge(response: NetResponse): NetResponse {
  if (!response.headers?.['content-type']?.startsWith('text/html')) {
    return response;
  }
  const html = Buffer.from(response.body ?? '').toString('utf8');
  // The script comes after the doctype, or the browser would switch to quirks mode.
  return { ...response, body: html.replace(/^\s*(<!doctype[^>]*>)?/i, `$&${bridge}`) };
}
