import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import {
  loadCachedProfile,
  loadProfile,
  type Memoize,
  type ProfileByKind,
  type ProfileLocation,
  profileStorages,
} from './profileStorage';

type Kind = keyof ProfileByKind;

/** A device card or a row of the cloud's list, with the URLs of its profiles. */
export interface ProfileOwner extends Readonly<Partial<Record<`${Kind}Url`, string>>> {
  readonly deviceModel?: string;
  readonly devId?: string;
  /** Version of the profiles. */
  readonly profileUTime?: number;
}

/** Profiles loaded since the sign-in. */
const loadedProfiles = new Map<string, Promise<unknown>>();
const clearLoadedProfiles = () => loadedProfiles.clear();

/**
 * Loads profiles for a list of devices. The phone stores a copy for each device, but devices of the same
 * model have the same profiles. So a loader reads or downloads each profile only once.
 */
export class ProfileLoader {
  /**
   * The results of this loader. Unlike `loadedProfiles`, this map also contains failures, so that a failed
   * download isn't repeated for each device of the model.
   */
  private readonly results = new Map<string, Promise<unknown>>();

  /** Returns the phone's copy if it is up to date, otherwise downloads the profile. Null if neither works. */
  load<K extends Kind>(kind: K, device: ProfileOwner) {
    return this.loadOnce(kind, device, loadProfile<ProfileByKind[K]>);
  }

  /** Returns the phone's copy, even if it is outdated. */
  loadCached<K extends Kind>(kind: K, device: ProfileOwner) {
    return this.loadOnce(kind, device, loadCachedProfile<ProfileByKind[K]>);
  }

  private async loadOnce<K extends Kind>(
    kind: K,
    device: ProfileOwner,
    loadFrom: typeof loadProfile<ProfileByKind[K]>,
  ) {
    const location = toLocation(kind, device);
    // `source` is "new" for a download, and "kept" for the phone's copy.
    const resultName = (source: string) =>
      [source, kind, location.url || location.key, location.version].join(' ');
    const memoize: Memoize = <Result>(source: string, work: () => Promise<Result>) => {
      const name = resultName(source);
      const result = this.results.get(name) ?? loadedProfiles.get(name) ?? work();
      this.results.set(name, result);
      // Results with the same name have the same type.
      return result as Promise<Result>;
    };
    const document = await loadFrom(profileStorages[kind], location, memoize);
    if (document) {
      // After a download, the phone has a copy too.
      loadedProfiles.set(resultName('kept'), Promise.resolve(document));
      // Sign-out callbacks run only once, so this registers again after each load.
      onNextSignOut(clearLoadedProfiles);
    }
    return document;
  }
}

const toLocation = (kind: Kind, device: ProfileOwner): ProfileLocation => ({
  key: `${device.deviceModel ?? ''}${device.devId ?? ''}`,
  version: device.profileUTime,
  url: device[`${kind}Url`],
});
