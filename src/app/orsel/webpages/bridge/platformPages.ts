import { pageEnvironment } from './pageEnvironment';

/** All web pages of the platform are below this URL. */
export const { BASE_URL } = pageEnvironment;

/**
 * Returns whether a URL belongs to the platform. Links can lead the web view to other sites, which must not
 * get the user's keys and passwords.
 */
export function isPlatformPage(url: string, base = BASE_URL): boolean {
  const page = parseUrl(url);
  const platform = parseUrl(base);
  return (
    page !== undefined &&
    page.origin === platform?.origin &&
    // Both paths end with "/", so "/pages" matches "/pages/a" but not "/pages-of-others".
    page.path.startsWith(platform.path)
  );
}

function parseUrl(url: string) {
  try {
    const { origin, pathname } = new URL(url);
    return { origin, path: pathname.endsWith('/') ? pathname : `${pathname}/` };
  } catch {
    return undefined;
  }
}
