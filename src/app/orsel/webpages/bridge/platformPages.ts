import { pageEnvironment } from './pageEnvironment';

/** Every web page of the platform lies below this address. */
export const { BASE_URL } = pageEnvironment;

/**
 * Whether the page is the platform's own. The web view may be led anywhere, and a page from elsewhere
 * must not reach the user's keys and passwords.
 */
export function isPlatformPage(url: string, base = BASE_URL): boolean {
  const page = parseUrl(url);
  const platform = parseUrl(base);
  return (
    page !== undefined &&
    page.origin === platform?.origin &&
    // By whole names: "/pages" holds "/pages/a" but not "/pages-of-others".
    page.path.startsWith(platform.path)
  );
}

function parseUrl(url: string) {
  try {
    const { origin, pathname } = new URL(url);
    return { origin, path: pathname.endsWith('/') ? pathname : `${pathname}/` };
  } catch {
    // No address at all.
    return undefined;
  }
}
