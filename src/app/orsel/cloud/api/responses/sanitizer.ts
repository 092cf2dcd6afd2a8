export interface SanitizerIdentity {
  /** 12 hex digits; null when no sanitizer has the bar code. */
  macAddr: string | null;
}

export interface SanitizerDetail {
  remoteUnlockKeyLabel: string;
  /** The sanitizer's local key, enciphered for its authorisation key. */
  localKeyCiphertext: string;
}

export interface Firmware {
  version: number;
  type: number;
  /** Address of the archive, and its MD5. */
  firmware: string;
  hash: string;
  desc: string;
  /** JSON text: the release notes by locale code. */
  descV2: string;
  ctime: number;
}

export interface SanitizerExtData {
  /** The accessory in the sanitizer's base, if there is one. */
  attach?: {
    deviceModel?: string;
    deviceId?: string;
    devId?: string;
    deviceMqttTopic?: string;
  } | null;
}
