import { parseURLParams } from '@orsel/foundation/utils/StringUtils';

// Links that contain the QR code text of a device, and the ID of the app that manages the device.

export const isBindDeviceUrl = (text: string): boolean => text.includes('/bind-device');

/** The parameter `m` or `appId` contains the app ID. Links without an app ID are for all apps. */
export function isBindDeviceAllowedForApp(link: string, appId: string): boolean {
  const { m, appId: appIdParam } = parseURLParams(link);
  const managingAppId = m || appIdParam;
  return !managingAppId || managingAppId === appId;
}

/** Returns the device's code ("MOVA$…") from the `data` parameter. Undefined if it can't be decoded. */
export function extractMovaFromBindDeviceUrl(link: string): string | undefined {
  // The code is URL-encoded twice, and `parseURLParams` decodes it only once. If the link has several `data`
  // parameters, the first one counts.
  const [code] = [parseURLParams(link).data].flat();
  try {
    return code && decodeURIComponent(code);
  } catch {
    return undefined;
  }
}
