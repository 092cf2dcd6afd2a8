/*
 * Picks the icon for a Wi-Fi network from its signal strength and from whether the network is
 * open.
 */
import type { IconName } from '@components/Icon';
import type { AvailableNetwork } from '../../logic/records/wifiNetworks';
import { isOpenNetwork } from './network';

export function signalIcon(network: AvailableNetwork): IconName {
  const { rssi } = network;
  // The limits go from strong to weak, so each `if` only sees values below the previous limit: -65
  // fails -50 and -60, and gives `wifiStrength2` or `wifiStrength2Lock`.
  if (rssi >= -50) {
    return isOpenNetwork(network) ? 'wifiStrength4' : 'wifiStrength4Lock';
  }
  if (rssi >= -60) {
    return isOpenNetwork(network) ? 'wifiStrength3' : 'wifiStrength3Lock';
  }
  if (rssi >= -70) {
    return isOpenNetwork(network) ? 'wifiStrength2' : 'wifiStrength2Lock';
  }
  if (rssi >= -80) {
    return isOpenNetwork(network) ? 'wifiStrength1' : 'wifiStrength1Lock';
  }
  return isOpenNetwork(network) ? 'wifiStrengthOutline' : 'wifiStrengthLockOutline';
}
