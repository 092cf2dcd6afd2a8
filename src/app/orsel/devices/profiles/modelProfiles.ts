import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import { filterCachedPictures, prefetchPictures } from '@platform/picture';
import type { DeviceProfile } from './DeviceProfile';
import { getLocalizedField } from './getLocalizedField';
import { ProfileLoader, type ProfileOwner } from './ProfileLoader';
import { downloadProfile, loadCachedProfile, profileStorages } from './profileStorage';
import type { UIProfile } from './UIProfile';

// Profiles of a model in the catalogue, for a device that the user is only about to add.

const { uiProfile, featuresProfile } = profileStorages;

const keyOf = ({ DeviceModel = '', subMF = '' }: DeviceProfile) => DeviceModel + subMF;

/** `serial`: of the very device, whose own copies on this phone need no network. */
export async function loadModelProfiles(model: DeviceProfile, serial = '') {
  const place = { key: keyOf(model) };
  const own = await cardOf(serial);
  const kept = new ProfileLoader();
  return {
    uiProfile:
      (own && (await kept.loadCached('uiProfile', own))) ??
      (await loadCachedProfile(uiProfile, place)) ??
      (await downloadProfile(uiProfile, model.UIProfile)).document,
    featuresProfile:
      (own && (await kept.loadCached('featuresProfile', own))) ??
      (await loadCachedProfile(featuresProfile, place)) ??
      (await downloadProfile(featuresProfile, model.FeaturesProfile)).document,
  };
}

async function cardOf(serial: string): Promise<ProfileOwner | undefined> {
  try {
    const [card] = await DBUtils.getCardDeviceInfoHelper().getDeviceInfoBySn(serial);
    return card && { deviceModel: card.deviceModel ?? '', devId: card.devId ?? '' };
  } catch (error) {
    Log_W('The card of a device is not known -> ', serial, error);
    return undefined;
  }
}

/**
 * Gets the model's profiles and pictures before the phone joins the lock's own network. True when all
 * is there; undefined when a picture is missing, which the screens can do without.
 */
export async function preloadModel(model: DeviceProfile): Promise<true | undefined> {
  const key = keyOf(model);
  featuresProfile.save(key, (await downloadProfile(featuresProfile, model.FeaturesProfile)).json);
  const screens = await downloadProfile(uiProfile, model.UIProfile);
  uiProfile.save(key, screens.json);

  const pictures = picturesOf(model, screens.document);
  const missing = await findMissingPictures(pictures);
  if (missing.length === 0 || (await prefetchPictures(missing))) {
    return true;
  }
  Log_W('Not all pictures of the model could be had -> ', key);
  return undefined;
}

/** What the next screens show of the model. */
function picturesOf({ Resources }: DeviceProfile, screens: UIProfile): string[] {
  if (Resources && !Resources.AddGuide) {
    throw new Error('The model has no guide');
  }
  const guide = Resources?.AddGuide ?? {};
  const pictures = [
    ...(getLocalizedField(guide, 'SoftAPIcons') ?? []),
    guide.ConnectAPGuideIcon,
    Resources?.AuthPhoneIcon,
    screens.DeviceDetail?.[0]?.Icon,
    ...(screens.BleManage?.AuthKey ?? []).flatMap((key) => [
      key.AuthIcon,
      ...(key.GuideIcon ?? []),
    ]),
  ];
  return pictures.filter((url): url is string => typeof url === 'string' && url !== '');
}

async function findMissingPictures(pictures: string[]): Promise<string[]> {
  try {
    const held = new Set(await filterCachedPictures(pictures));
    return [...new Set(pictures)].filter((url) => !held.has(url));
  } catch (error) {
    Log_W('The picture cache does not answer', error);
    return [];
  }
}
