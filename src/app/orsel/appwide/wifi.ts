import { WifiManager } from '@orsel/cloud/bridges/WifiManager';
import { uniqWifi } from '@orsel/foundation/utils/StringUtils';
import type { WifiNetwork } from '@platform/native/WifiModule';

export interface CurrentWifi {
  curWifiSSID: string;
  ssidSuffixNum: number;
}

/**
 * Returns the phone's current network. The name of a lock's hotspot gets a new number with each restart, as
 * in "TL_H6R_1234_AP_2". The number is returned separately.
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

export const connectDeviceAP = ({ SSID, pwd, authMode }: AccessPoint) =>
  new WifiManager().connectAP(SSID, pwd, authMode);
