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

export class SystemManager {
  // Phone and account

  readonly getDeviceId = wrapAsync('getDeviceId');
  /** iOS only. The device ID with which the user's certificate was created. */
  readonly setDeviceId = wrapVoid('setDeviceId');
  /** The manufacturer. On iOS the model, such as "iPhone7 Plus". */
  readonly getProducer = wrapAsync('getProducer');
  readonly getLastAccount = wrapAsync('getLastAccount');

  async getCurrentLocation(): Promise<{ latitude: number; longitude: number }> {
    const { latitude, longitude, message } = (await getLocation()) ?? {};
    if (typeof latitude !== 'number' || typeof longitude !== 'number') {
      Log_W('SystemModule getCurrentLocation returned no position');
      throw new Error(message || 'Invalid location response');
    }
    return { latitude, longitude };
  }

  // Cryptography

  /** Upper-case hex. */
  async SHA256(text: string): Promise<string> {
    return (await sha256(text)).toUpperCase();
  }

  /** Despite its name, returns a checksum (`chkval`). */
  readonly encryptDataWithHMacsha256 = PeripheralBleManager.encryptDataWithHMacsha256;
  /** Base64 of the given number of random bytes. */
  readonly generateRandomKey = wrapAsync('generateRandomKey');
  readonly AESCryptWithData = wrapAsync('AESCryptWithData');
  /** Resolves to the plaintext in hex. */
  readonly AESDecryptWithData = wrapAsync('AESDecryptWithData');

  // Files. Their contents are passed in hex.

  readonly saveFile = wrapAsync('saveFile');
  /** Unlike `saveFile`, accepts the path of any folder of the app. */
  readonly saveFileV2 = wrapAsync('saveFileV2');
  readonly checkFileExists = wrapAsync('checkFileExists');
  readonly deleteFile = wrapAsync('deleteFile');
  /** Deletes only avatars and the temporary files of the photo picker. */
  readonly clearAppCache = wrapAsync('clearAppCache');

  // System screens and other apps

  /** Prompts for the lock password. Resolves to an empty string if the user cancels. */
  readonly openPwdView = wrapAsync('openPwdView');
  /** Opens the code scanner. Resolves to an empty string if the user cancels. Android only. */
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
  /** Opens the location settings. The native module has the same typo. */
  readonly oenGpsView = wrapAsync('oenGpsView');

  // Sound and screen

  /** Loads the ringtone for `playSound`. Android only. */
  readonly loadSoundPlay = wrapVoid('loadSoundPlay');
  /** Plays the ringtone for a visitor at the door. Android only. */
  readonly playSound = wrapVoid('playSound');
  readonly releaseSound = wrapVoid('releaseSound');
  readonly setKeepScreenOn = wrapAsync('setKeepScreenOn');

  /** Blocks screenshots on Android. */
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

  // The app

  /** Starts the log collector on Android. Call this before the push service starts. */
  readonly initLogSDK = wrapAsync('initLogSDK');
  readonly reloadApp = wrapVoid('reloadApp');
}
