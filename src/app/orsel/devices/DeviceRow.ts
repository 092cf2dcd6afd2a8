import type { SanitizerExtData } from '@orsel/cloud/api/responses/sanitizer';

/** A device in the cloud's list. Any field may be missing. Times are in milliseconds. */
export interface DeviceRow {
  /** Localized name of the category. Not used. */
  readonly categoryLvL1Name?: string;
  /** "Smartlock", "SmartDoor" or "Sanitizer". */
  readonly categoryLvL2Name?: string;
  readonly sn?: string;
  /** The cloud has two IDs for each device. Requests expect either of them, or both. */
  readonly devId?: string;
  readonly deviceId?: string;
  readonly deviceModel?: string;
  /** One of `CONSTANT.LOCK_ARCHITECTURE_TYPE`. */
  readonly architectureType?: string;
  readonly nickname?: string;
  /** True if the signed-in user administers the device. */
  readonly master?: boolean;
  /** One of `CONSTANT.USE_LOCAL_KEY_TYPE`. */
  readonly connectType?: number;
  readonly featuresProfileUrl?: string;
  readonly uiProfileUrl?: string;
  readonly deviceProfileUrl?: string;
  /** Version of the three profiles. */
  readonly profileUTime?: number;
  readonly bindTime?: number;
  readonly extData?: DeviceState;
}

/** The device's last state known to the cloud. */
export interface DeviceState extends Readonly<SanitizerExtData> {
  /** Not used. */
  readonly status?: number;
  /**
   * 0 or false = offline, 1 or true = online. For locks with the feature KeepAlive, `toDeviceState` replaces
   * this value with `onlineV2`.
   */
  readonly online?: boolean | number;
  /** 0 = offline, 1 = online, 2 = asleep. */
  readonly onlineV2?: number;
  /** One of `CONSTANT.LOCK_INFO_SHOW_TYPE_…`: whether this phone may use the lock, and if not, why. */
  readonly showType?: number;
  /** Charge of the main battery (`batteryValue`) and of the backup battery (`battery1Value`), in percent. */
  readonly batteryValue?: number;
  readonly battery1Value?: number;
  /** One of `CONSTANT.LOCK_POWER_MODE`. */
  readonly powerMode?: number;
  /** 0 = the door isn't closed, 1 = closed and locked, 2 = closed, but unlocked. */
  readonly door?: number;
  readonly firmwareVersion?: string;
  /** Firmware version that is ready to install. */
  readonly fwReadyVersion?: string;
  /** When a sanitizer was first used, or when a lock last reported its status. */
  readonly activeTime?: number;
  readonly firstBindTime?: number;

  // Sanitizers only
  readonly deviceModel?: string;
  /** 12 hex digits. */
  readonly macAddr?: string;
  readonly barCode?: string;
}
