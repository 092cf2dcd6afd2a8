import type { IconName } from '@components/Icon';
import type { LockHotspot } from '@orsel/lockchannel/records/LockHotspot';
import { isSecured } from './isSecured';

const GOOD_SIGNAL_DBM = -65;
const WEAK_SIGNAL_DBM = -80;

export function signalIcon(network: LockHotspot): IconName {
  const { rssi = Number.NEGATIVE_INFINITY } = network;
  if (rssi >= GOOD_SIGNAL_DBM) {
    return isSecured(network) ? 'wifiStrength4Lock' : 'wifiStrength4';
  }
  if (rssi > WEAK_SIGNAL_DBM) {
    return isSecured(network) ? 'wifiStrength2Lock' : 'wifiStrength2';
  }
  return isSecured(network) ? 'wifiStrength1Lock' : 'wifiStrength1';
}
