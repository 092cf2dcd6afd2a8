import { Log_W } from '@orsel/foundation/log/Log';
import { isAndroid } from '@orsel/foundation/screen/PlatformUtils';
import { PeripheralBleManager } from '@orsel/lockchannel/PeripheralBleManager';
import { SystemModule } from '@platform/native/SystemModule';
import { wrapNativeModule } from './wrapNativeModule';

const { wrapAsync, wrapVoid } = wrapNativeModule('SystemModule', SystemModule);
const sha256 = wrapAsync('SHA256');
const getLocation = wrapAsync('getCurrentLocation');
const forbidScreenshots = wrapVoid('enableSecureFlag');
const allowScreenshots = wrapVoid('disableSecureFlag');

/** What the phone does for the app, apart from files, Wi-Fi, pushes and keys. */
export class SystemManager {
  // Who the phone is

  readonly getDeviceId = wrapAsync('getDeviceId');
  /** iOS. */
  readonly setDeviceId = wrapVoid('setDeviceId');
  /** The maker's name; on iOS the model's, such as "iPhone7 Plus". */
  readonly getProducer = wrapAsync('getProducer');
  /** The account that the native part remembers. */
  readonly getLastAccount = wrapAsync('getLastAccount');

  async getCurrentLocation(): Promise<{ latitude: number; longitude: number }> {
    const { latitude, longitude, message } = (await getLocation()) ?? {};
    if (typeof latitude !== 'number' || typeof longitude !== 'number') {
      Log_W('SystemModule getCurrentLocation gave no position');
      throw new Error(message || 'Invalid location response');
    }
    return { latitude, longitude };
  }

  // Digests, keys and ciphers

  /** In upper-case hex. */
  async SHA256(text: string): Promise<string> {
    return (await sha256(text)).toUpperCase();
  }

  /** The check value that many requests to the cloud carry (`chkval`). */
  readonly encryptDataWithHMacsha256 = PeripheralBleManager.encryptDataWithHMacsha256;
  /** Base64 of that many random bytes. */
  readonly generateRandomKey = wrapAsync('generateRandomKey');
  readonly AESCryptWithData = wrapAsync('AESCryptWithData');
  /** The plain bytes in hex. */
  readonly AESDecryptWithData = wrapAsync('AESDecryptWithData');

  // Files; their bytes are given in hex

  readonly saveFile = wrapAsync('saveFile');
  /** Takes the path of any folder of the app. */
  readonly saveFileV2 = wrapAsync('saveFileV2');
  readonly checkFileExists = wrapAsync('checkFileExists');
  readonly deleteFile = wrapAsync('deleteFile');
  readonly clearAppCache = wrapAsync('clearAppCache');

  // Pages and apps of the phone

  /** The lock password that was typed; empty when the user left. */
  readonly openPwdView = wrapAsync('openPwdView');
  /** The scanned text; empty when the user left. Android. */
  readonly startScanQrView = wrapAsync('startScanQrView');
  readonly openBrowser = wrapVoid('openBrowser');
  readonly openSms = wrapAsync('openSms');
  readonly shareFile = wrapVoid('shareFile');
  readonly shareText = wrapVoid('shareText');
  readonly copyContent = wrapVoid('setString');
  readonly openHuaweiWallet = wrapVoid('openHuaweiWallet');
  readonly openAppSettingView = wrapVoid('openAppSettingView');
  readonly iosToBluetoothSettingPage = wrapVoid('toBluetoothSettingPage');
  readonly gpsIsOpen = wrapAsync('gpsIsOpen');
  /** The phone's page for location services. */
  readonly oenGpsView = wrapAsync('oenGpsView');

  // Sound and screen

  /** The ring of a remote-unlock request. Android. */
  readonly loadSoundPlay = wrapVoid('loadSoundPlay');
  readonly playSound = wrapVoid('playSound');
  readonly releaseSound = wrapVoid('releaseSound');
  readonly setKeepScreenOn = wrapAsync('setKeepScreenOn');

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
  readonly initLogSDK = wrapAsync('initLogSDK');
  readonly reloadApp = wrapVoid('reloadApp');
}
