/** The address under which this device finds a page, a picture or a file of the phone. */
export function resolveUrl(url: string): string {
  return url.startsWith('/') ? `file://${url.split('/').map(encodeURIComponent).join('/')}` : url;
}
