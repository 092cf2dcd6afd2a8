import { Log_W } from '@orsel/foundation/log/Log';
import { loadAppInfo } from '../loadAppInfo';
import type { Catalogue } from './DeviceProfile';
import { catalogueStorage, loadProfile } from './profileStorage';

/** Loads the device models that the app knows. Null if the catalogue can't be loaded. */
export async function loadCatalogue(): Promise<Catalogue | null> {
  try {
    const { utime, totalDeviceProfileUrl } = await loadAppInfo();
    return await loadProfile(catalogueStorage, {
      key: '',
      version: utime,
      url: totalDeviceProfileUrl,
    });
  } catch (error) {
    Log_W('The URL of the catalogue could not be loaded', error);
    return null;
  }
}
