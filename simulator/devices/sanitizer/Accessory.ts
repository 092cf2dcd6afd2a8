import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { WifiNetwork } from '../../wifi/Wifi';
import type { Version } from './firmwarePackage';

const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const { DI_ZUO, R_M3_Ultra } = BleConstant.DEVICE_ACCESSORY_TYPE;
const { CONNECTED, CONNECTING, NO_CONNECT } = BleConstant.NET_WORK_STATE;

/** The bases that bring a sanitizer into the home's network, by their kind. */
const models: Readonly<Record<number, string | undefined>> = {
  [DI_ZUO]: R_M3d,
  [R_M3_Ultra]: R_M3Ultra,
};

/** By which the cloud knows the base. */
export interface AccessoryIds {
  readonly deviceId: string;
  readonly devId: string;
  readonly deviceMqttTopic: string;
}

/** What a sanitizer sits in. */
export class Accessory {
  network: WifiNetwork | undefined;
  isJoining = false;
  firmware: Version = [1, 0, 4];
  /** Others manage the sanitizer: there is no room for this phone. */
  isUserLimitReached = false;

  constructor(
    /** A `DEVICE_ACCESSORY_TYPE`. */
    public kind: number,
    readonly ids: AccessoryIds,
  ) {}

  get hasWifi(): boolean {
    return models[this.kind] !== undefined;
  }

  get networkState(): number {
    if (this.isJoining) {
      return CONNECTING;
    }
    return this.hasWifi && this.network ? CONNECTED : NO_CONNECT;
  }

  /** As the cloud lists it while it reaches the base. */
  get cloudRecord() {
    const deviceModel = models[this.kind];
    return deviceModel && this.networkState === CONNECTED
      ? { ...this.ids, deviceModel }
      : undefined;
  }
}
