import { parseURLParams } from '@orsel/foundation/utils/StringUtils';

// A web address that carries a device's own code, and names the platform's app that manages the device.

export const isBindDeviceUrl = (text: string): boolean => text.includes('/bind-device');

/** Any app may take a device for which the link names none. */
export function isBindDeviceAllowedForApp(link: string, appId: string): boolean {
  const { m, appId: named } = parseURLParams(link);
  const manager = m || named;
  return !manager || manager === appId;
}

/** The device's code, which stands in the link with escapes of its own; nothing when it can't be read. */
export function extractMovaFromBindDeviceUrl(link: string): string | undefined {
  const [code] = [parseURLParams(link).data].flat();
  try {
    return code && decodeURIComponent(code);
  } catch {
    return undefined;
  }
}
