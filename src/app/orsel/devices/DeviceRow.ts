import type { SanitizerExtData } from '@orsel/cloud/api/responses/sanitizer';

/** A device in the cloud's list. Any field may be missing. Times are in milliseconds. */
export interface DeviceRow {
  /** Localized name of the category. */
  readonly categoryLvL1Name?: string;
  /** "Smartlock", "SmartDoor" or "Sanitizer". */
  readonly categoryLvL2Name?: string;
  readonly sn?: string;
  readonly devId?: string;
  readonly deviceId?: string;
  readonly deviceModel?: string;
  readonly architectureType?: string;
  readonly nickname?: string;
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
  readonly status?: number;
  /** 0 or false = offline, 1 or true = online. */
  readonly online?: boolean | number;
  /** Replaces `online` for locks with the feature KeepAlive: 0 = offline, 1 = online, 2 = asleep. */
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
  /** When a sanitizer was first used. */
  readonly activeTime?: number;
  readonly firstBindTime?: number;

  // Sanitizers only
  readonly deviceModel?: string;
  /** 12 hex digits. */
  readonly macAddr?: string;
  readonly barCode?: string;
}
