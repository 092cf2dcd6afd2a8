import { nativeModule } from '../nativeModule';

/**
 * Functions of the phone that belong to no other module.
 *
 * The native part must also notify Hermes when the time zone changes. React Native doesn't do this, so all
 * times in the app would stay in the old time zone. Call `resetTimezoneCache()` of the runtime's `IHermes` on
 * the JavaScript thread, whenever the phone reports a change or the app returns to the foreground.
 */
export interface SystemModuleContract {
  Log_I(line: string): void;
  Log_W(line: string): void;
  Log_D(line: string): void;
  /** Android only. Starts the log collector. Called before the push service starts. */
  initLogSDK(): Promise<number>;
  createErrorLogFile(): Promise<ErrorLogFile>;
  /** iOS only. Called instead of `createErrorLogFile` for test accounts. */
  createErrorLogFileTestAccount(): Promise<ErrorLogFile>;

  /** Returns an ID that never changes on this phone. */
  getDeviceId(): Promise<string>;
  /** iOS only. Tells the native module with which device ID the user's certificate was created. */
  setDeviceId(deviceId: string): void;
  /** Returns the manufacturer of the phone. On iOS, the model, e.g. "iPhone7 Plus". */
  getProducer(): Promise<string>;
  /** Returns the phone number of the last sign-in, if the native module has stored it. */
  getLastAccount(): Promise<string>;
  getCurrentLocation(): Promise<LocationResponse | null>;

  /** Hashes the UTF-8 bytes of the text. Returns hex in upper or lower case. */
  SHA256(text: string): Promise<string>;
  /** Returns `length` random bytes in Base64. */
  generateRandomKey(length: number): Promise<string>;
  /** Not used yet. */
  AESCryptWithData(data: string, key: string): Promise<string>;
  /** AES-128-ECB without padding. Data, key and result are in hex. */
  AESDecryptWithData(data: string, key: string): Promise<string>;

  saveFile(hex: string, fileName: string, folder: AvatarFolder): Promise<{ filePath: string }>;
  checkFileExists(
    folder: AvatarFolder,
    fileName: string,
  ): Promise<{ exists: boolean; filePath: string }>;
  /** Unlike `saveFile`, accepts the path of any folder of the app. */
  saveFileV2(
    hex: string,
    fileName: string,
    folderPath: string,
  ): Promise<{ filePath: string; filePathUri: string }>;
  /** Deletes a file, or a folder with its contents. */
  deleteFile(path: string): Promise<void>;
  /**
   * Deletes both avatar folders, and the temporary files that the photo picker leaves if the user cancels or
   * the app is killed. The picker stores them in the folder `react-native-image-crop-picker`, in Android's
   * cache folder and in iOS's `tmp`. On Android, it also stores photos in
   * `getExternalFilesDir(DIRECTORY_PICTURES)`.
   */
  clearAppCache(): Promise<void>;

  /** Not used yet. Prompts the user for a lock's password in a native view. Empty if the user cancels. */
  openPwdView(): Promise<string>;
  /** Android only. Returns the scanned text; empty or null if the user cancels. */
  startScanQrView(prompt: string): Promise<string | null>;

  openBrowser(url: string): void;
  /** Opens a new message without a recipient. */
  openSms(text: string): Promise<void>;
  /** Accepts a plain path or a file:// URL. */
  shareFile(path: string): void;
  shareText(text: string): void;
  /** Copies the text to the clipboard. */
  setString(text: string): void;
  openHuaweiWallet(): void;
  /** Opens the app's page in the phone's settings. */
  openAppSettingView(): void;
  /** iOS only. */
  toBluetoothSettingPage(): void;
  gpsIsOpen(): Promise<boolean>;
  /**
   * Opens the phone's location settings. True if location is on afterwards. The native method has this typo.
   */
  oenGpsView(): Promise<boolean>;

  // Android only: the ringtone of a remote unlock request

  /** Prepares the ringtone for `playSound`. */
  loadSoundPlay(): void;
  playSound(): void;
  releaseSound(): void;

  setKeepScreenOn(on: boolean): Promise<void>;
  /** Android only. Blocks screenshots of the app. */
  enableSecureFlag(): void;
  /** Android only. */
  disableSecureFlag(): void;

  /** Moves the app to the background. */
  startDesktopActivity(): void;
  reloadApp(): void;
  exitApp(): void;
}

/** The folders with the encrypted and the decrypted avatar. The native part knows their paths. */
export type AvatarFolder = 'encFile' | 'decFile';

export interface ErrorLogFile {
  fileName: string;
  filePath: string;
  /** The path to delete once the file has been sent. */
  deletePath: string;
}

/** If the position is unknown, there is only a `message`, or nothing. */
export interface LocationResponse {
  latitude?: number;
  longitude?: number;
  message?: string;
}

export const SystemModule = nativeModule<SystemModuleContract>('SystemModule');
