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
  /** The password is empty for an open network. True when the phone has joined. */
  connectAP(ssid: string, password: string, authMode: number): Promise<boolean>;
  /** Android. */
  disconnectAP(): Promise<void>;
}

export interface WifiNetwork {
  SSID: string;
  /** 0 is an open network. */
  authMode: number;
}

export interface WifiModuleEvents {
  onWifiChangeState: { state: number };
}

export const WifiModule = nativeModule<WifiModuleContract, WifiModuleEvents>('WifiModule');
