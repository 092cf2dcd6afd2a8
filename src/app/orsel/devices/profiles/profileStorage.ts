import { D1_API } from '@orsel/cloud/api/D1_API';
import { Log_W } from '@orsel/foundation/log/Log';
import { globalSettingDao as settings } from '@orsel/foundation/storage/globalSettingDao';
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
  readonly read: (json: unknown) => Document;
  readonly load: (key: string) => Promise<unknown>;
  readonly save: (key: string, json: unknown) => void;
  readonly loadVersion: (key: string) => Promise<number>;
  readonly saveVersion: (key: string, version: number) => void;
}

export const catalogueStorage: ProfileStorage<Catalogue> = {
  read: readCatalogue,
  load: settings.getDevicesProfile,
  save: (_, json) => settings.setDevicesProfile(json),
  loadVersion: settings.getDevicesProfileUpdateTime,
  saveVersion: (_, version) => settings.setDevicesProfileUpdateTime(version),
};

/** The profiles of a device. The device's row contains their URLs, e.g. `uiProfileUrl`. */
export interface DeviceDocuments {
  readonly deviceProfile: DeviceProfile;
  readonly featuresProfile: FeaturesProfile;
  readonly uiProfile: UIProfile;
}

export const profileStorages: {
  readonly [Kind in keyof DeviceDocuments]: ProfileStorage<DeviceDocuments[Kind]>;
} = {
  deviceProfile: {
    read: readDeviceProfile,
    load: settings.getDeviceProfile,
    save: settings.setDeviceProfile,
    loadVersion: settings.getDeviceProfileUpdateTime,
    saveVersion: settings.setDeviceProfileUpdateTime,
  },
  featuresProfile: {
    read: readFeaturesProfile,
    load: settings.getFeaturesProfile,
    save: settings.setFeaturesProfile,
    loadVersion: settings.getFeaturesProfileUpdateTime,
    saveVersion: settings.setFeaturesProfileUpdateTime,
  },
  uiProfile: {
    read: readUIProfile,
    load: settings.getUIProfile,
    save: settings.setUIProfile,
    loadVersion: settings.getUIProfileUpdateTime,
    saveVersion: settings.setUIProfileUpdateTime,
  },
};

/** Key of the phone's copy, current version, and URL of a profile. */
export interface ProfileLocation {
  readonly key: string;
  readonly version?: number;
  readonly url?: string;
}

/** Runs `work`, or returns the result of an earlier run with the same name. */
export type Memoize = <Result>(name: string, work: () => Promise<Result>) => Promise<Result>;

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
    return isCurrent ? null : loadCachedProfile(storage, location, memoize);
  }
}

/** Returns the phone's copy, even if it is outdated. Sends no request. */
export async function loadCachedProfile<Document>(
  storage: ProfileStorage<Document>,
  { key }: ProfileLocation,
  memoize = withoutCache,
): Promise<Document | null> {
  const readOwnCopy = () => readCachedProfile(storage, key);
  // Devices with the same profile share the result. It is null if the device that was read first has no copy,
  // but this device may have one.
  return (await memoize('kept', readOwnCopy)) ?? readOwnCopy();
}

async function readCachedProfile<Document>({ load, read }: ProfileStorage<Document>, key: string) {
  const json = await load(key);
  try {
    return json === null ? null : read(json);
  } catch (error) {
    Log_W('A stored profile is invalid -> ', key, error);
    return null;
  }
}

/** `json` is the original document. It is stored because later app versions may use more of its fields. */
export async function downloadProfile<Document>({ read }: ProfileStorage<Document>, url?: string) {
  if (!url) {
    throw new Error('The profile has no URL');
  }
  const json = await D1_API.DOWNLOAD_PROFILE(url);
  return { document: read(json), json };
}
