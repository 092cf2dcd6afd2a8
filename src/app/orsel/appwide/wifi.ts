import { WifiManager } from '@orsel/cloud/bridges/WifiManager';
import { uniqWifi } from '@orsel/foundation/utils/StringUtils';
import type { WifiNetwork } from '@platform/native/WifiModule';

export interface CurrentWifi {
  /** Network name. For a lock's hotspot, without the number at its end. */
  curWifiSSID: string;
  /** The number at the end of the hotspot name, or 0. */
  ssidSuffixNum: number;
}

/**
 * Returns the phone's current network. A lock's hotspot gets a new number at the end of its name each time it
 * opens, as in "TL_H6R_1234_AP_2". The number is returned separately.
 */
export async function getWifiName(): Promise<CurrentWifi> {
  const name = await new WifiManager().getCurrentWifiName();
  const parts = name.split('_');
  if (parts.length <= 4) {
    return { curWifiSSID: name, ssidSuffixNum: 0 };
  }
  return {
    curWifiSSID: name.slice(0, name.lastIndexOf('_')),
    ssidSuffixNum: Number.parseInt(parts[4] ?? '', 10) || 0,
  };
}

export async function scanAPDevices(prefix: string): Promise<WifiNetwork[]> {
  const networks = uniqWifi(await new WifiManager().getWifiList());
  return networks.filter(({ SSID }) => SSID.trim().startsWith(prefix));
}

export interface AccessPoint extends WifiNetwork {
  readonly pwd?: string;
}

/** Resolves to false if the phone could not connect. */
export const connectDeviceAP = ({ SSID, pwd, authMode }: AccessPoint) =>
  new WifiManager().connectAP(SSID, pwd, authMode);
