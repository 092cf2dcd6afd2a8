import { Log_W } from '@orsel/foundation/log/Log';
import { loadAppInfo } from '../loadAppInfo';
import type { Catalogue } from './DeviceProfile';
import { catalogueStorage, loadProfile } from './profileStorage';

/** Loads the list of all device models that users can add. Returns null if it can't be loaded. */
export async function loadCatalogue(): Promise<Catalogue | null> {
  try {
    const { utime, totalDeviceProfileUrl } = await loadAppInfo();
    return await loadProfile(catalogueStorage, {
      key: '', // There is only one catalogue.
      version: utime,
      url: totalDeviceProfileUrl,
    });
  } catch (error) {
    Log_W('The URL of the catalogue could not be loaded', error);
    return null;
  }
}
