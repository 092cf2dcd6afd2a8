/** Undefined values aren't sent. */
export type RequestFields = Record<string, unknown>;

export function withQuery(url: string, fields: RequestFields | null = null): string {
  const query = Object.entries(fields ?? {})
    .filter(([, value]) => value !== undefined)
    .map((entry) => entry.map((text) => encodeURIComponent(String(text))).join('='))
    .join('&');
  return query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url;
}
