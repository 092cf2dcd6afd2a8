import { nativeModule } from '../nativeModule';

/**
 * The phone and what belongs to no other module. "Android" and "iOS": only there.
 *
 * Unasked, it also tells Hermes of a new time zone: all times in the app stay those of the old one until
 * somebody calls `resetTimezoneCache()` of the runtime's `IHermes`, which React Native doesn't. On the
 * JavaScript thread, at the phone's notice of the change and whenever the app comes to the front.
 */
export interface SystemModuleContract {
  Log_I(line: string): void;
  Log_W(line: string): void;
  Log_D(line: string): void;
  /** Starts the log collector, before the push service. Android. */
  initLogSDK(): Promise<number>;
  createErrorLogFile(): Promise<ErrorLogFile>;
  /** iOS. */
  createErrorLogFileTestAccount(): Promise<ErrorLogFile>;

  /** The same for the life of the phone. */
  getDeviceId(): Promise<string>;
  /** iOS. */
  setDeviceId(deviceId: string): void;
  /** The maker's name of the phone; on iOS its model, such as "iPhone7 Plus". */
  getProducer(): Promise<string>;
  getLastAccount(): Promise<string>;
  getCurrentLocation(): Promise<LocationResponse | null>;

  /** Of the text's UTF-8 bytes, in hex of either case. */
  SHA256(text: string): Promise<string>;
  /** Base64 of that many random bytes. */
  generateRandomKey(length: number): Promise<string>;
  /** Nobody asks for it yet. */
  AESCryptWithData(data: string, key: string): Promise<string>;
  /** AES-128-ECB without padding. Data, key and the plain bytes are in hex. */
  AESDecryptWithData(data: string, key: string): Promise<string>;

  saveFile(hex: string, fileName: string, folder: AvatarFolder): Promise<{ filePath: string }>;
  checkFileExists(
    folder: AvatarFolder,
    fileName: string,
  ): Promise<{ exists: boolean; filePath: string }>;
  /** Unlike saveFile it takes the path of any folder of the app. */
  saveFileV2(
    hex: string,
    fileName: string,
    folderPath: string,
  ): Promise<{ filePath: string; filePathUri: string }>;
  /** A file, or a folder with all that is in it. */
  deleteFile(path: string): Promise<void>;
  /**
   * Removes at least both avatar folders, and what the photo picker has left where a photo was given up half way, or
   * the app was ended: `react-native-image-crop-picker` in Android's cache folder and in an iPhone's `tmp`, and on
   * Android `getExternalFilesDir(DIRECTORY_PICTURES)`, with the camera's originals.
   */
  clearAppCache(): Promise<void>;

  /** The lock password that was typed; empty when the person left. */
  openPwdView(): Promise<string>;
  /** The scanned text; empty or null when the person left. Android. */
  startScanQrView(prompt: string): Promise<string | null>;

  openBrowser(url: string): void;
  /** Opens a message without addressee. */
  openSms(text: string): Promise<void>;
  /** Takes a plain path as well as a file:// address. */
  shareFile(path: string): void;
  shareText(text: string): void;
  /** Puts the text on the clipboard. */
  setString(text: string): void;
  openHuaweiWallet(): void;
  /** The page of this app in the phone's settings. */
  openAppSettingView(): void;
  /** iOS. */
  toBluetoothSettingPage(): void;
  gpsIsOpen(): Promise<boolean>;
  /** The phone's page for location services (spelled so in the native part). True when they are on then. */
  oenGpsView(): Promise<boolean>;

  /** The ring of a remote-unlock request. Android. */
  loadSoundPlay(): void;
  playSound(): void;
  releaseSound(): void;
  setKeepScreenOn(on: boolean): Promise<void>;
  /** Forbids screenshots of the app's window. Android. */
  enableSecureFlag(): void;
  /** Android. */
  disableSecureFlag(): void;

  /** Puts the app in the background. */
  startDesktopActivity(): void;
  reloadApp(): void;
  exitApp(): void;
}

/** The avatar's enciphered and plain copies; the native part knows where the folders lie. */
export type AvatarFolder = 'encFile' | 'decFile';

export interface ErrorLogFile {
  fileName: string;
  filePath: string;
  /** What to delete once the file is sent. */
  deletePath: string;
}

/** Without a usable position only `message` may be there. */
export interface LocationResponse {
  latitude?: number;
  longitude?: number;
  message?: string;
}

export const SystemModule = nativeModule<SystemModuleContract>('SystemModule');
