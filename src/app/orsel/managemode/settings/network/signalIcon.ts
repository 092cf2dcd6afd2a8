import type { IconName } from '@components/Icon';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { isSecured } from './isSecured';

/** dBm from which a signal is good, and up to which it is weak. */
const GOOD = -65;
const WEAK = -80;

/** How well the lock hears a network, and whether that needs a password. */
export function signalIcon(network: LockHotspot): IconName {
  const { rssi = Number.NEGATIVE_INFINITY } = network;
  if (rssi >= GOOD) {
    return isSecured(network) ? 'wifiStrength4Lock' : 'wifiStrength4';
  }
  if (rssi > WEAK) {
    return isSecured(network) ? 'wifiStrength2Lock' : 'wifiStrength2';
  }
  return isSecured(network) ? 'wifiStrength1Lock' : 'wifiStrength1';
}
