import { nativeModule } from '../nativeModule';

export interface WifiModuleContract {
  /** True if Wi-Fi is turned on. */
  wifiIsAvailable(): Promise<boolean>;
  /** Opens the phone's Wi-Fi settings. */
  startSystemWifiView(): Promise<void>;
  getCurrentWifiName(): Promise<string>;
  /** Returns a `WifiNetwork[]` as JSON. */
  getWifiList(): Promise<string>;
  /** Not used yet. Returns JSON. */
  setWifiEnable(on: boolean): Promise<string>;
  /**
   * `password` is empty for an open network. Returns whether the phone is connected to the network
   * afterwards. On Android, this method must also bind the app to the network. Otherwise Android sends the
   * app's requests over mobile data, because a lock's hotspot has no internet access.
   */
  connectAP(ssid: string, password: string, authMode: number): Promise<boolean>;
  /** Android only. Removes the binding of the app to the network. */
  disconnectAP(): Promise<void>;
}

export interface WifiNetwork {
  SSID: string;
  /** 0 for an open network. */
  authMode: number;
}

export interface WifiModuleEvents {
  /** Not used yet. */
  onWifiChangeState: { state: number };
}

export const WifiModule = nativeModule<WifiModuleContract, WifiModuleEvents>('WifiModule');
