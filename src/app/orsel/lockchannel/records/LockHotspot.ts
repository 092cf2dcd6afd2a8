import type { PayloadReader } from '../protocol/PayloadReader';

/** A Wi-Fi network that the lock uses or sees, not the lock's own hotspot. */
export interface LockHotspot {
  /** The network's name (SSID). */
  hotSpotName: string;
  /** 0 open, 2 with a password. */
  authMode: number;
  /** Signal strength in dBm. Only set for networks that the lock sees. */
  rssi?: number;
  /** This and the next two fields are only set for the network that the lock uses. */
  hotSpotPwd?: string;
  ssidLen?: number;
  passwordLen?: number;
}

/** Reads the network that the lock uses. The lock may omit the end of the field. */
export function readCurrentNetwork(field: PayloadReader): LockHotspot {
  const [authMode = 0, ssidLen = 0, passwordLen = 0] = field.readUpTo(3);
  const hotSpotName = field.utf8(ssidLen);
  const hotSpotPwd = field.utf8(passwordLen);
  return { authMode, ssidLen, passwordLen, hotSpotName, hotSpotPwd };
}

/** Reads the networks that the lock sees: their number, two unused bytes, then the entries. */
export function readVisibleNetworks(answer: PayloadReader): LockHotspot[] {
  const count = answer.u8();
  answer.skip(2);
  const networks: LockHotspot[] = [];
  while (networks.length < count && answer.remaining >= 3) {
    const [rssiByte = 0, authMode = 0, length = 0] = answer.readUpTo(3);
    if (answer.remaining < length) {
      break;
    }
    // `rssi` is a signed byte.
    networks.push({ rssi: (rssiByte << 24) >> 24, authMode, hotSpotName: answer.utf8(length) });
  }
  return networks;
}
