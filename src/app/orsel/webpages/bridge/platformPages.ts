import { pageEnvironment } from './pageEnvironment';

/** Every web page of the platform lies below this address. */
export const { BASE_URL } = pageEnvironment;

/**
 * Whether the page is the platform's own. The web view may be led anywhere, and a page from elsewhere
 * must not reach the user's keys and passwords.
 */
export function isPlatformPage(address: string, base = BASE_URL): boolean {
  const page = parseAddress(address);
  const platform = parseAddress(base);
  return (
    page !== undefined &&
    page.origin === platform?.origin &&
    // By whole names: "/pages" holds "/pages/a" but not "/pages-of-others".
    page.path.startsWith(platform.path)
  );
}

function parseAddress(address: string) {
  try {
    const { origin, pathname } = new URL(address);
    return { origin, path: pathname.endsWith('/') ? pathname : `${pathname}/` };
  } catch {
    // No address at all.
    return undefined;
  }
}
