import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { collectPictureUrls } from '@orsel/devices/profiles/collectPictureUrls';
import { Log_W } from '@orsel/foundation/log/Log';
import { prefetchPictures } from '@platform/picture';

const fetched = new Set<string>();

/** Fetches what the devices' own screens show, one model after another: some are opened in a cellar. */
export async function prefetchDevicePictures(
  devices: readonly CardDeviceInfoModel[],
): Promise<void> {
  // The devices of a model have theirs in common.
  for (const profile of new Set(devices.map(({ uiProfile }) => uiProfile))) {
    const missing = collectPictureUrls(profile ?? {}).filter((url) => !fetched.has(url));
    try {
      if (missing.length > 0 && (await prefetchPictures(missing))) {
        for (const url of missing) {
          fetched.add(url);
        }
      }
    } catch (error) {
      Log_W('Pictures of a device could not be fetched ahead', error);
    }
  }
}
