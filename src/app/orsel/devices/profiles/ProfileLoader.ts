import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import {
  type DeviceDocuments,
  loadCachedProfile,
  loadProfile,
  type Once,
  type ProfilePlace,
  profileStorages,
} from './profileStorage';

type Kind = keyof DeviceDocuments;

/** What says where a device's profiles are: its card, or its row in the cloud's list. */
export interface ProfileOwner extends Readonly<Partial<Record<`${Kind}Url`, string>>> {
  readonly deviceModel?: string;
  readonly devId?: string;
  /** The version of all its profiles. */
  readonly profileUTime?: number;
}

/** What has been read while this user is signed in: a home asks for the same again and again. */
const documents = new Map<string, Promise<unknown>>();
const forgetDocuments = () => documents.clear();

/**
 * Loads the profiles of devices, for one pass over them. The phone keeps a copy for each device, but
 * the devices of a model have the same profiles: a pass reads or downloads these once.
 */
export class ProfileLoader {
  private readonly results = new Map<string, Promise<unknown>>();

  /** By the phone's copy while it is of the device's version; null when there is nothing to be had. */
  load<K extends Kind>(kind: K, device: ProfileOwner) {
    return this.find(kind, device, loadProfile<DeviceDocuments[K]>);
  }

  /** The phone's copy of whatever version, without a request. */
  loadCached<K extends Kind>(kind: K, device: ProfileOwner) {
    return this.find(kind, device, loadCachedProfile<DeviceDocuments[K]>);
  }

  private async find<K extends Kind>(
    kind: K,
    device: ProfileOwner,
    look: typeof loadProfile<DeviceDocuments[K]>,
  ) {
    const place = placeOf(kind, device);
    const nameOf = (what: string) => [what, kind, place.url || place.key, place.version].join(' ');
    const once: Once = <Result>(what: string, work: () => Promise<Result>) => {
      const name = nameOf(what);
      const result = this.results.get(name) ?? documents.get(name) ?? work();
      this.results.set(name, result);
      // The same name always stands for the same work.
      return result as Promise<Result>;
    };
    const document = await look(profileStorages[kind], place, once);
    if (document) {
      documents.set(nameOf('kept'), Promise.resolve(document));
      onSignOut(forgetDocuments);
    }
    return document;
  }
}

const placeOf = (kind: Kind, device: ProfileOwner): ProfilePlace => ({
  key: `${device.deviceModel ?? ''}${device.devId ?? ''}`,
  version: device.profileUTime,
  url: device[`${kind}Url`],
});
