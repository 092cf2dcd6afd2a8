import { D1_API } from '@orsel/cloud/api/D1_API';
import { Log_W } from '@orsel/foundation/log/Log';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import type { Catalogue, DeviceProfile } from './DeviceProfile';
import type { FeaturesProfile } from './FeaturesProfile';
import {
  readCatalogue,
  readDeviceProfile,
  readFeaturesProfile,
  readUIProfile,
} from './readProfile';
import type { UIProfile } from './UIProfile';

/** Stores copies of one kind of profile on the phone. `key` identifies the device or model. */
export interface ProfileStorage<Document> {
  /** Throws if the JSON isn't this kind of profile. */
  readonly parse: (json: unknown) => Document;
  readonly load: (key: string) => Promise<unknown>;
  readonly save: (key: string, json: unknown) => void;
  readonly loadVersion: (key: string) => Promise<number>;
  readonly saveVersion: (key: string, version: number) => void;
}

export const catalogueStorage: ProfileStorage<Catalogue> = {
  parse: readCatalogue,
  load: globalSettingDao.getDevicesProfile,
  save: (_, json) => globalSettingDao.setDevicesProfile(json),
  loadVersion: globalSettingDao.getDevicesProfileUpdateTime,
  saveVersion: (_, version) => globalSettingDao.setDevicesProfileUpdateTime(version),
};

export interface ProfileByKind {
  readonly deviceProfile: DeviceProfile;
  readonly featuresProfile: FeaturesProfile;
  readonly uiProfile: UIProfile;
}

export const profileStorages: {
  readonly [Kind in keyof ProfileByKind]: ProfileStorage<ProfileByKind[Kind]>;
} = {
  deviceProfile: {
    parse: readDeviceProfile,
    load: globalSettingDao.getDeviceProfile,
    save: globalSettingDao.setDeviceProfile,
    loadVersion: globalSettingDao.getDeviceProfileUpdateTime,
    saveVersion: globalSettingDao.setDeviceProfileUpdateTime,
  },
  featuresProfile: {
    parse: readFeaturesProfile,
    load: globalSettingDao.getFeaturesProfile,
    save: globalSettingDao.setFeaturesProfile,
    loadVersion: globalSettingDao.getFeaturesProfileUpdateTime,
    saveVersion: globalSettingDao.setFeaturesProfileUpdateTime,
  },
  uiProfile: {
    parse: readUIProfile,
    load: globalSettingDao.getUIProfile,
    save: globalSettingDao.setUIProfile,
    loadVersion: globalSettingDao.getUIProfileUpdateTime,
    saveVersion: globalSettingDao.setUIProfileUpdateTime,
  },
};

/** Where to find a profile on the phone and on the server. */
export interface ProfileLocation {
  /** Identifies the phone's copy. */
  readonly key: string;
  /** Current version on the server. */
  readonly version?: number;
  readonly url?: string;
}

/** Runs `work`, or returns the result of an earlier run with the same `source`. */
export type Memoize = <Result>(source: string, work: () => Promise<Result>) => Promise<Result>;

const withoutCache: Memoize = (_, work) => work();

/**
 * Returns the phone's copy if it is up to date, otherwise downloads the profile. If the download fails,
 * returns an outdated copy or null.
 */
export async function loadProfile<Document>(
  storage: ProfileStorage<Document>,
  location: ProfileLocation,
  memoize = withoutCache,
): Promise<Document | null> {
  const { key, version, url } = location;
  const isCurrent = (await storage.loadVersion(key)) === version;
  const copy = isCurrent ? await loadCachedProfile(storage, location, memoize) : null;
  if (copy) {
    return copy;
  }
  try {
    const { document, json } = await memoize('new', () => downloadProfile(storage, url));
    storage.save(key, json);
    storage.saveVersion(key, version ?? 0);
    return document;
  } catch (error) {
    Log_W('A profile could not be loaded -> ', url, error);
    // An up-to-date copy has already been tried above.
    return isCurrent ? null : loadCachedProfile(storage, location, memoize);
  }
}

/** Returns the phone's copy, even if it is outdated. */
export async function loadCachedProfile<Document>(
  storage: ProfileStorage<Document>,
  { key }: ProfileLocation,
  memoize = withoutCache,
): Promise<Document | null> {
  const readOwnCopy = () => readCachedProfile(storage, key);
  // Devices with the same profile share one result. The result is null if the first device had no copy, but
  // this device may have one.
  return (await memoize('kept', readOwnCopy)) ?? readOwnCopy();
}

async function readCachedProfile<Document>({ load, parse }: ProfileStorage<Document>, key: string) {
  const json = await load(key);
  try {
    return json === null ? null : parse(json);
  } catch (error) {
    Log_W('A stored profile is invalid -> ', key, error);
    return null;
  }
}

/**
 * Returns the parsed profile, and its original JSON to be stored: later app versions may use more of its
 * fields.
 */
export async function downloadProfile<Document>({ parse }: ProfileStorage<Document>, url?: string) {
  if (!url) {
    throw new Error('The profile has no URL');
  }
  const json = await D1_API.DOWNLOAD_PROFILE(url);
  return { document: parse(json), json };
}
