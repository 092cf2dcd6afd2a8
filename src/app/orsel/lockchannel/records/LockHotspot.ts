import type { PayloadReader } from '../protocol/PayloadReader';

/** A Wi-Fi network as a lock knows it. */
export interface LockHotspot {
  hotSpotName: string;
  /** 2 needs a password. */
  authMode: number;
  /** dBm, for a network that the lock sees. */
  rssi?: number;
  /** The other three come with the network that the lock uses. */
  hotSpotPwd?: string;
  ssidLen?: number;
  passwordLen?: number;
}

/** The lock's own network has a field of 101 bytes, of which a lock may send only the beginning. */
export function readOwnHotspot(field: PayloadReader): LockHotspot {
  const [authMode = 0, ssidLen = 0, passwordLen = 0] = field.readUpTo(3);
  const hotSpotName = field.utf8(ssidLen);
  const hotSpotPwd = field.utf8(passwordLen);
  return { authMode, ssidLen, passwordLen, hotSpotName, hotSpotPwd };
}

/** The networks that the lock sees: a number, two bytes without meaning, then one after another. */
export function readHotspots(answer: PayloadReader): LockHotspot[] {
  const count = answer.u8();
  answer.skip(2);
  const networks: LockHotspot[] = [];
  while (networks.length < count && answer.remaining >= 3) {
    const [level = 0, authMode = 0, length = 0] = answer.readUpTo(3);
    if (answer.remaining < length) {
      break;
    }
    networks.push({ rssi: (level << 24) >> 24, authMode, hotSpotName: answer.utf8(length) });
  }
  return networks;
}
