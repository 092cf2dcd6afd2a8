import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { findCachedPictures, prefetchPictures } from '@platform/picture';
import type { DeviceProfile } from './DeviceProfile';
import { getLocalizedField } from './getLocalizedField';
import { ProfileLoader, type ProfileOwner } from './ProfileLoader';
import { downloadProfile, loadCachedProfile, profileStorages } from './profileStorage';
import type { UIProfile } from './UIProfile';

// Loads the profiles of a model in the catalogue while the user adds a device.

const { uiProfile: uiStorage, featuresProfile: featuresStorage } = profileStorages;

const storageKey = ({ DeviceModel = '', subMF = '' }: DeviceProfile) => DeviceModel + subMF;

/**
 * Loads the UI profile and the features profile. Prefers copies on the phone, because they work offline:
 * first those of the user's device with this `serial`, then those from `preloadModel`.
 */
export async function loadModelProfiles(model: DeviceProfile, serial = '') {
  const location = { key: storageKey(model) };
  const card = await findCard(serial);
  const loader = new ProfileLoader();
  return {
    uiProfile:
      (card && (await loader.loadCached('uiProfile', card))) ??
      (await loadCachedProfile(uiStorage, location)) ??
      (await downloadProfile(uiStorage, model.UIProfile)).document,
    featuresProfile:
      (card && (await loader.loadCached('featuresProfile', card))) ??
      (await loadCachedProfile(featuresStorage, location)) ??
      (await downloadProfile(featuresStorage, model.FeaturesProfile)).document,
  };
}

async function findCard(serial: string): Promise<ProfileOwner | undefined> {
  try {
    const [card] = await DBUtils.getCardDeviceInfoHelper().getDeviceInfoBySn(serial);
    return card && { deviceModel: card.deviceModel ?? '', devId: card.devId ?? '' };
  } catch (error) {
    Log_W('The stored card of a device could not be read -> ', serial, error);
    return undefined;
  }
}

/**
 * Downloads the model's profiles and pictures before the phone joins the lock's hotspot, which has no
 * internet access. Returns undefined if a picture can't be downloaded.
 */
export async function preloadModel(model: DeviceProfile): Promise<true | undefined> {
  const key = storageKey(model);
  featuresStorage.save(key, (await downloadProfile(featuresStorage, model.FeaturesProfile)).json);
  const uiProfile = await downloadProfile(uiStorage, model.UIProfile);
  uiStorage.save(key, uiProfile.json);

  const pictures = listPictures(model, uiProfile.document);
  const missing = await findMissingPictures(pictures);
  if (missing.length === 0 || (await prefetchPictures(missing))) {
    return true;
  }
  Log_W('Some pictures of a model could not be loaded -> ', key);
  return undefined;
}

/** Returns the URLs of all pictures that the app shows while the user adds the lock. */
function listPictures({ Resources }: DeviceProfile, uiProfile: UIProfile): string[] {
  // A model without `Resources` is valid. `Resources` without a guide are an error in the catalogue.
  if (Resources && !Resources.AddGuide) {
    throw new Error('The model has no guide');
  }
  const guide = Resources?.AddGuide ?? {};
  const pictures = [
    ...(getLocalizedField(guide, 'SoftAPIcons') ?? []),
    guide.ConnectAPGuideIcon,
    Resources?.AuthPhoneIcon,
    uiProfile.DeviceDetail?.[0]?.Icon, // the picture of the lock
    ...(uiProfile.BleManage?.AuthKey ?? []).flatMap((key) => [
      key.AuthIcon,
      ...(key.GuideIcon ?? []),
    ]),
  ];
  return pictures.filter((url): url is string => typeof url === 'string' && url !== '');
}

/** Returns an empty list if the cache can't be read, so that the user can add the lock without pictures. */
async function findMissingPictures(pictures: string[]): Promise<string[]> {
  try {
    const cached = new Set(await findCachedPictures(pictures));
    return [...new Set(pictures)].filter((url) => !cached.has(url));
  } catch (error) {
    Log_W('The picture cache could not be read', error);
    return [];
  }
}
