import {
  type DeviceDocuments,
  deviceDocuments,
  loadKeptProfile,
  loadProfile,
  type Once,
  type ProfilePlace,
} from './storedProfiles';

type Kind = keyof DeviceDocuments;

/** What says where a device's profiles are: its card, or its row in the cloud's list. */
export interface ProfileOwner extends Readonly<Partial<Record<`${Kind}Url`, string>>> {
  readonly deviceModel?: string;
  readonly devId?: string;
  /** The version of all its profiles. */
  readonly profileUTime?: number;
}

/**
 * Loads the profiles of devices, for one pass over them. The phone keeps a copy for each device, but
 * the devices of a model have the same profiles: a pass reads or downloads these once.
 */
export class ProfileLoader {
  private readonly results = new Map<string, Promise<unknown>>();

  /** By the phone's copy while it is of the device's version; null when there is nothing to be had. */
  load<K extends Kind>(kind: K, device: ProfileOwner) {
    const place = placeOf(kind, device);
    return loadProfile(deviceDocuments[kind], place, this.sharing(kind, place));
  }

  /** The phone's copy of whatever version, without a request. */
  loadKept<K extends Kind>(kind: K, device: ProfileOwner) {
    const place = placeOf(kind, device);
    return loadKeptProfile(deviceDocuments[kind], place, this.sharing(kind, place));
  }

  private sharing(kind: Kind, { address, version, key }: ProfilePlace): Once {
    return <Result>(what: string, work: () => Promise<Result>) => {
      const name = [what, kind, address || key, version].join(' ');
      const result = this.results.get(name) ?? work();
      this.results.set(name, result);
      // The same name always stands for the same work.
      return result as Promise<Result>;
    };
  }
}

const placeOf = (kind: Kind, device: ProfileOwner): ProfilePlace => ({
  key: `${device.deviceModel ?? ''}${device.devId ?? ''}`,
  version: device.profileUTime,
  address: device[`${kind}Url`],
});
