import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleManager } from '@orsel/lockchannel/PeripheralBleManager';
import { SystemModule } from '@platform/native/SystemModule';
import { bridgeTo } from './wrapNativeModule';

const { ask, tell } = bridgeTo('SystemModule', SystemModule);
const digest = ask('SHA256');
const locate = ask('getCurrentLocation');
const forbidScreenshots = tell('enableSecureFlag');
const allowScreenshots = tell('disableSecureFlag');

/** What the phone does for the app, apart from files, Wi-Fi, pushes and keys. */
export class SystemManager {
  // Who the phone is

  readonly getDeviceId = ask('getDeviceId');
  /** iOS. */
  readonly setDeviceId = tell('setDeviceId');
  /** The maker's name; on iOS the model's, such as "iPhone7 Plus". */
  readonly getProducer = ask('getProducer');
  /** The account that the native part remembers. */
  readonly getLastAccount = ask('getLastAccount');

  async getCurrentLocation(): Promise<{ latitude: number; longitude: number }> {
    const { latitude, longitude, message } = (await locate()) ?? {};
    if (typeof latitude !== 'number' || typeof longitude !== 'number') {
      Log_W('SystemModule getCurrentLocation gave no position');
      throw new Error(message || 'Invalid location response');
    }
    return { latitude, longitude };
  }

  // Digests, keys and ciphers

  /** In upper-case hex. */
  async SHA256(text: string): Promise<string> {
    return (await digest(text)).toUpperCase();
  }

  /** The check value that many requests to the cloud carry (`chkval`). */
  readonly encryptDataWithHMacsha256 = PeripheralBleManager.encryptDataWithHMacsha256;
  /** Base64 of that many random bytes. */
  readonly generateRandomKey = ask('generateRandomKey');
  readonly AESCryptWithData = ask('AESCryptWithData');
  /** The plain bytes in hex. */
  readonly AESDecryptWithData = ask('AESDecryptWithData');

  // Files; their bytes are given in hex

  readonly saveFile = ask('saveFile');
  /** Takes the path of any folder of the app. */
  readonly saveFileV2 = ask('saveFileV2');
  readonly checkFileExists = ask('checkFileExists');
  readonly deleteFile = ask('deleteFile');
  readonly clearAppCache = ask('clearAppCache');

  // Pages and apps of the phone

  /** The lock password that was typed; empty when the user left. */
  readonly openPwdView = ask('openPwdView');
  /** The scanned text; empty when the user left. Android. */
  readonly startScanQrView = ask('startScanQrView');
  readonly openBrowser = tell('openBrowser');
  readonly openSms = ask('openSms');
  readonly shareFile = tell('shareFile');
  readonly shareText = tell('shareText');
  readonly copyContent = tell('setString');
  readonly openHuaweiWallet = tell('openHuaweiWallet');
  readonly openAppSettingView = tell('openAppSettingView');
  readonly iosToBluetoothSettingPage = tell('toBluetoothSettingPage');
  readonly gpsIsOpen = ask('gpsIsOpen');
  /** The phone's page for location services. */
  readonly oenGpsView = ask('oenGpsView');

  // Sound and screen

  /** The ring of a remote-unlock request. Android. */
  readonly loadSoundPlay = tell('loadSoundPlay');
  readonly playSound = tell('playSound');
  readonly releaseSound = tell('releaseSound');
  readonly setKeepScreenOn = ask('setKeepScreenOn');

  /** Forbids screenshots; iOS has no such thing. */
  enableSecureFlag(): void {
    if (isAndroid()) {
      forbidScreenshots();
    }
  }

  disableSecureFlag(): void {
    if (isAndroid()) {
      allowScreenshots();
    }
  }

  // The app itself

  /** Android, before the push service starts. */
  readonly initLogSDK = ask('initLogSDK');
  readonly reloadApp = tell('reloadApp');
}
