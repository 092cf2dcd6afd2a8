import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { WifiNetwork } from '../../wifi/Wifi';
import type { Version } from './firmwarePackage';

const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const { DI_ZUO, R_M3_Ultra } = BleConstant.DEVICE_ACCESSORY_TYPE;
const { CONNECTED, CONNECTING, NO_CONNECT } = BleConstant.NET_WORK_STATE;

/** Models of the accessories with Wi-Fi, by `DEVICE_ACCESSORY_TYPE`. `DI_ZUO` is the table base. */
const wifiAccessoryModels: Readonly<Record<number, string | undefined>> = {
  [DI_ZUO]: R_M3d,
  [R_M3_Ultra]: R_M3Ultra,
};

/** The accessory's IDs in the cloud. Requests identify a device by `deviceId`, `devId` or both. */
export interface AccessoryIds {
  readonly deviceId: string;
  readonly devId: string;
  readonly deviceMqttTopic: string;
}

export class Accessory {
  network: WifiNetwork | undefined;
  isJoining = false;
  firmware: Version = [1, 0, 4];
  /** Rejects remote management, as if too many phones were connected. */
  isUserLimitReached = false;

  constructor(
    /** A `DEVICE_ACCESSORY_TYPE`. */
    public kind: number,
    readonly ids: AccessoryIds,
  ) {}

  get hasWifi(): boolean {
    return wifiAccessoryModels[this.kind] !== undefined;
  }

  get networkState(): number {
    if (this.isJoining) {
      return CONNECTING;
    }
    return this.hasWifi && this.network ? CONNECTED : NO_CONNECT;
  }

  /** The accessory in the cloud's device list. Undefined while it is offline. */
  get cloudRecord() {
    const deviceModel = wifiAccessoryModels[this.kind];
    return deviceModel && this.networkState === CONNECTED
      ? { ...this.ids, deviceModel }
      : undefined;
  }
}
