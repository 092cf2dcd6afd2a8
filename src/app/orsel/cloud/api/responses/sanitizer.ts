export interface SanitizerIdentity {
  /** 12 hex digits. Null if the bar code is unknown. */
  macAddr: string | null;
}

export interface SanitizerDetail {
  /** Label of the sanitizer's key in the key service. */
  remoteUnlockKeyLabel: string;
  /**
   * The secret that the sanitizer shares with its users' phones, encrypted with the sanitizer's key in the key
   * service.
   */
  localKeyCiphertext: string;
}

export interface Firmware {
  /** `type` contains the major and minor version, `version` the build number. */
  version: number;
  type: number;
  /** URL and MD5 hash of the archive. */
  firmware: string;
  hash: string;
  desc: string;
  /** JSON string: the release notes by locale code. */
  descV2: string;
  ctime: number;
}

export interface SanitizerExtData {
  /** The accessory, if it is online. */
  attach?: {
    deviceModel?: string;
    deviceId?: string;
    devId?: string;
    deviceMqttTopic?: string;
  } | null;
}
