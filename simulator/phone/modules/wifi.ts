import type { WifiModuleContract, WifiNetwork } from '@platform/native/WifiModule';
import { openSystemPage } from '../openSystemPage';
import { nativeModule } from '../PhoneModule';

const OPEN = 0;
const SECURED = 3;

export const wifi = nativeModule<WifiModuleContract>('WifiModule', (world) => ({
  // The simulated phone has no separate switch for Wi-Fi.
  wifiIsAvailable: () => world.phone.online,
  startSystemWifiView: () => openSystemPage(world, 'Wi-Fi settings'),
  getCurrentWifiName: () => world.wifi.joined.ssid,
  getWifiList: () =>
    JSON.stringify(
      world.wifi.all.map(
        ({ ssid, password }): WifiNetwork => ({ SSID: ssid, authMode: password ? SECURED : OPEN }),
      ),
    ),
  connectAP: (ssid, password) => world.wifi.join(ssid, password),
  disconnectAP: () => world.wifi.leave(),
}));
