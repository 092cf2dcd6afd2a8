import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { collectPictureUrls } from '@orsel/devices/profiles/collectPictureUrls';
import { Log_W } from '@orsel/foundation/log/Log';
import { prefetchPictures } from '@platform/picture';

const prefetchedUrls = new Set<string>();

/** Caches the pictures of the device screens, so that they also show offline. */
export async function prefetchDevicePictures(
  devices: readonly CardDeviceInfoModel[],
): Promise<void> {
  // Devices of the same model share a profile.
  for (const profile of new Set(devices.map(({ uiProfile }) => uiProfile))) {
    const missing = collectPictureUrls(profile ?? {}).filter((url) => !prefetchedUrls.has(url));
    try {
      if (missing.length > 0 && (await prefetchPictures(missing))) {
        for (const url of missing) {
          prefetchedUrls.add(url);
        }
      }
    } catch (error) {
      Log_W('The pictures of a device could not be prefetched', error);
    }
  }
}
