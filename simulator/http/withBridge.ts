import type { NetResponse } from '../net/Site';

const bridge = '<script src="/pageBridge.js"></script>';

/** Gives a web page what it finds around it in the app's web view on a phone. */
export function withBridge(answer: NetResponse): NetResponse {
  if (!answer.headers?.['content-type']?.startsWith('text/html')) {
    return answer;
  }
  const html = Buffer.from(answer.body ?? '').toString('utf8');
  // Before a doctype it would put the browser into its mode for ancient pages.
  return { ...answer, body: html.replace(/^\s*(<!doctype[^>]*>)?/i, `$&${bridge}`) };
}
