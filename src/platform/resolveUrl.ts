/** Converts the path of a file on the phone to a file:// URL. Returns URLs unchanged. */
export function resolveUrl(url: string): string {
  return url.startsWith('/') ? `file://${url.split('/').map(encodeURIComponent).join('/')}` : url;
}
