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

/** A kind of document of which the phone keeps copies. `key` tells whose copy it is. */
export interface ProfileStorage<Document> {
  /** Refuses what is no such document. */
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

/** What there is for each device. Its address is in the device's field of that name and "Url". */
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

/** One document: the name of its copy on the phone, its present version, and where it lies. */
export interface ProfilePlace {
  readonly key: string;
  readonly version?: number;
  readonly url?: string;
}

/** Does the work, or gives what came of the same work before. */
export type Once = <Result>(name: string, work: () => Promise<Result>) => Promise<Result>;

const always: Once = (_, work) => work();

/**
 * The phone's copy when it is of the present version, else the document itself. When that can't be had, an
 * older copy does until the next time; null without any.
 */
export async function loadProfile<Document>(
  storage: ProfileStorage<Document>,
  place: ProfilePlace,
  once = always,
): Promise<Document | null> {
  const { key, version, url } = place;
  const isCurrent = (await storage.loadVersion(key)) === version;
  const copy = isCurrent ? await loadCachedProfile(storage, place, once) : null;
  if (copy) {
    return copy;
  }
  try {
    const { document, json } = await once('new', () => downloadProfile(storage, url));
    storage.save(key, json);
    storage.saveVersion(key, version ?? 0);
    return document;
  } catch (error) {
    Log_W('A profile could not be had -> ', url, error);
    return isCurrent ? null : loadCachedProfile(storage, place, once);
  }
}

/** The phone's copy of whatever version, without a request. */
export async function loadCachedProfile<Document>(
  storage: ProfileStorage<Document>,
  { key }: ProfilePlace,
  once = always,
): Promise<Document | null> {
  const own = () => readCachedProfile(storage, key);
  // What is read once for many may be missing with just that one.
  return (await once('kept', own)) ?? own();
}

async function readCachedProfile<Document>({ load, read }: ProfileStorage<Document>, key: string) {
  const json = await load(key);
  try {
    return json === null ? null : read(json);
  } catch (error) {
    Log_W('A kept profile is of no use -> ', key, error);
    return null;
  }
}

/** `json` is the document as it came: a later version of the app may read more of it. */
export async function downloadProfile<Document>({ read }: ProfileStorage<Document>, url?: string) {
  if (!url) {
    throw new Error('The profile has no address');
  }
  const json = await D1_API.DOWNLOAD_PROFILE(url);
  return { document: read(json), json };
}
