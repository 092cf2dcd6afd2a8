// Functions of the simulated phone, in addition to the app's native modules. The .web.ts files of
// src/platform call them. On a real phone, React Native and its packages provide these functions.
import type { AppStateStatus } from '../appState.types';
import type { BleCentral, BleFailure, BleState, BleTarget, ScannedDevice } from '../ble.types';
import type { Connectivity } from '../connectivity.types';
import type { DeviceFiles } from '../files.types';
import type { ImageEditor } from '../imageEditor.types';
import type { ImagePicker } from '../imagePicker.types';
import type { PermissionStatus } from '../permissions.types';
import type { PhotoLibrary } from '../photoLibrary.types';
import type { TcpAddress } from '../tcp.types';
import type { VideoCallEvent, VideoChannel } from '../video.types';

/** Functions by facility. `object` stands for none: the facility only has events. */
export interface PhoneFacilities {
  Connectivity: { fetch(): Promise<Connectivity> };
  AppState: object;
  /** `leaveApp` is called if no handler in the app has handled the back button. */
  BackKey: { leaveApp(): Promise<void> };
  Keyboard: object;
  Permissions: {
    check(name: string): Promise<boolean>;
    requestMultiple(names: string[]): Promise<Record<string, PermissionStatus>>;
  };
  Links: {
    openURL(url: string): Promise<void>;
    canOpenURL(url: string): Promise<boolean>;
  };
  Files: DeviceFiles;
  /** Rejects with a `PickerFailure` as the error code. */
  ImagePicker: ImagePicker;
  ImageEditor: ImageEditor;
  PhotoLibrary: PhotoLibrary;
  /** `id` identifies a sound. The app assigns it. */
  Audio: {
    requestPermission(): Promise<boolean>;
    startRecording(path: string): Promise<void>;
    stopRecording(): Promise<void>;
    /** Resolves with the duration in seconds. */
    load(id: number, url: string): Promise<number>;
    /** Resolves when the sound ends or is released. */
    play(id: number): Promise<void>;
    release(id: number): void;
  };
  /** Rejects with the Bluetooth error number as the error code. */
  BleCentral: Omit<BleCentral, 'onStateChange' | 'startScan' | 'onDisconnected' | 'monitor'> & {
    startScan(allowDuplicates: boolean): Promise<void>;
    setNotificationsEnabled(target: BleTarget, isEnabled: boolean): Promise<void>;
  };
  /** `id` identifies a connection. The app assigns it. Each connection ends with a "close" event. */
  Tcp: {
    connect(id: number, address: TcpAddress): void;
    send(id: number, bytes: number[]): void;
    close(id: number): void;
  };
  /** `id` identifies a call. The app assigns it. */
  VideoCalls: {
    join(id: number, appId: string, channel: VideoChannel): void;
    mute(id: number, what: 'microphone' | 'sound', muted: boolean): void;
    setVoicePitch(id: number, pitch: number): void;
    takeSnapshot(id: number, userId: number, filePath: string): void;
    end(id: number): void;
  };
}

/** Events by facility. `object` stands for none. */
export interface PhoneFacilityEvents {
  Connectivity: { change: Connectivity };
  AppState: { change: AppStateStatus };
  BackKey: { press: undefined };
  Keyboard: {
    /** True while the keyboard is visible. */
    change: boolean;
    /** The user has tapped the SMS code that the keyboard suggests. */
    code: string;
  };
  Permissions: object;
  Links: object;
  Files: object;
  ImagePicker: object;
  ImageEditor: object;
  PhotoLibrary: object;
  Audio: object;
  BleCentral: {
    state: BleState;
    found: ScannedDevice;
    scanFailed: BleFailure;
    /** Device ID. */
    disconnected: string;
    value: BleTarget & { value: string };
  };
  Tcp: {
    open: { id: number };
    data: { id: number; bytes: number[] };
    /** `reason` is set if the connection failed or was lost. */
    close: { id: number; reason?: string };
  };
  /**
   * `call` is the ID passed to `join`, `news` an event of that call. `picture` is the URL of the
   * participant's picture.
   */
  VideoCalls: { news: { call: number; news: VideoCallEvent; picture?: string } };
}
