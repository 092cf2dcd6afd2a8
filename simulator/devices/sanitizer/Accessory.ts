import { deviceProfile } from '@orsel/foundation/constants/deviceProfile';
import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import type { WifiNetwork } from '../../wifi/Wifi';
import type { Version } from './firmwarePackage';

const { R_M3d, R_M3Ultra } = deviceProfile.DEVICE_PROFILE.DeviceModel;
const { DI_ZUO, R_M3_Ultra } = BleConstant.DEVICE_ACCESSORY_TYPE;
const { CONNECTED, CONNECTING, NO_CONNECT } = BleConstant.NET_WORK_STATE;

/** Models of the bases with Wi-Fi, by `DEVICE_ACCESSORY_TYPE`. */
const wifiBaseModels: Readonly<Record<number, string | undefined>> = {
  [DI_ZUO]: R_M3d,
  [R_M3_Ultra]: R_M3Ultra,
};

/** IDs of the base in the cloud. */
export interface AccessoryIds {
  readonly deviceId: string;
  readonly devId: string;
  readonly deviceMqttTopic: string;
}

/** The accessory that holds the sanitizer, e.g. a table base with Wi-Fi. */
export class Accessory {
  network: WifiNetwork | undefined;
  isJoining = false;
  firmware: Version = [1, 0, 4];
  /** True to reject this phone because too many others manage the sanitizer. */
  isUserLimitReached = false;

  constructor(
    /** A `DEVICE_ACCESSORY_TYPE`. */
    public kind: number,
    readonly ids: AccessoryIds,
  ) {}

  get hasWifi(): boolean {
    return wifiBaseModels[this.kind] !== undefined;
  }

  get networkState(): number {
    if (this.isJoining) {
      return CONNECTING;
    }
    return this.hasWifi && this.network ? CONNECTED : NO_CONNECT;
  }

  /** The base in the cloud's device list. Undefined while the base is offline. */
  get cloudRecord() {
    const deviceModel = wifiBaseModels[this.kind];
    return deviceModel && this.networkState === CONNECTED
      ? { ...this.ids, deviceModel }
      : undefined;
  }
}
