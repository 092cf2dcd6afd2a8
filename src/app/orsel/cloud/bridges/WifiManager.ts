/*
 * Gives the app promise-based Wi-Fi calls on top of the native module. Calls made through
 * `wrapAsync` log a failure's code and reject with the native error. The network list and the
 * switch also parse the JSON text of the answer, so malformed text rejects as well, but without a
 * log line.
 */
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { WifiModule, type WifiNetwork } from '@platform/native/WifiModule';
import { wrapNativeModule } from './wrapNativeModule';

const { wrapAsync } = wrapNativeModule('WifiModule', WifiModule);
const list = wrapAsync('getWifiList');
const enable = wrapAsync('setWifiEnable');
const connect = wrapAsync('connectAP');
const disconnect = wrapAsync('disconnectAP');

export class WifiManager {
  readonly addListener = WifiModule.addListener;

  /** True if Wi-Fi is switched on. */
  readonly wifiIsAvailable = wrapAsync('wifiIsAvailable');
  readonly startSystemWifiView = wrapAsync('startSystemWifiView');
  readonly getCurrentWifiName = wrapAsync('getCurrentWifiName');

  async getWifiList(): Promise<WifiNetwork[]> {
    return JSON.parse(await list());
  }

  async setWifiEnable(on: boolean): Promise<unknown> {
    return JSON.parse(await enable(on));
  }

  connectAP(ssid: string, password: string | undefined, authMode: number): Promise<boolean> {
    // A missing password reaches the native module as an empty string, never as undefined.
    return connect(ssid, password ?? '', authMode);
  }

  async disconnectAP(): Promise<void> {
    // On other platforms this resolves without doing anything, so success doesn't prove that the
    // phone has left the network.
    if (isAndroid()) {
      await disconnect();
    }
  }
}
