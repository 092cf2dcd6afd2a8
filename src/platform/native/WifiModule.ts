import { nativeModule } from '../nativeModule';

export interface WifiModuleContract {
  /** Whether the phone's Wi-Fi is switched on. */
  wifiIsAvailable(): Promise<boolean>;
  /** Opens the phone's Wi-Fi settings. */
  startSystemWifiView(): Promise<void>;
  getCurrentWifiName(): Promise<string>;
  /** JSON text: a list of WifiNetwork. */
  getWifiList(): Promise<string>;
  /** JSON text. */
  setWifiEnable(on: boolean): Promise<string>;
  /**
   * The password is empty for an open network. True when the phone has joined. A lock's own network leads
   * nowhere else: an Android phone would go on over mobile data, unless the app is bound to this one.
   */
  connectAP(ssid: string, password: string, authMode: number): Promise<boolean>;
  /** Frees the app from that network. Android. */
  disconnectAP(): Promise<void>;
}

export interface WifiNetwork {
  SSID: string;
  /** 0 is an open network. */
  authMode: number;
}

export interface WifiModuleEvents {
  /** Nobody listens to it yet. */
  onWifiChangeState: { state: number };
}

export const WifiModule = nativeModule<WifiModuleContract, WifiModuleEvents>('WifiModule');
