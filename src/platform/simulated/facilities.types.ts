// What the simulated phone does beside the app's own native modules, by module name. The browser's
// side of a facility calls it here; on a phone React Native and its libraries do it.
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

export interface PhoneFacilities {
  Connectivity: { fetch(): Promise<Connectivity> };
  /** Every app starts as "active". */
  AppState: object;
  /** Nothing in the app took the back key: the phone leaves the app. */
  BackKey: { leaveApp(): Promise<void> };
  Keyboard: object;
  Permissions: {
    check(name: string): Promise<boolean>;
    /** Shows the phone's dialogs and answers for each name. */
    requestMultiple(names: string[]): Promise<Record<string, PermissionStatus>>;
  };
  /** Hands an address ("tel:…", "https://…") to whichever app opens it. */
  Links: {
    openURL(url: string): Promise<void>;
    canOpenURL(url: string): Promise<boolean>;
  };
  Files: DeviceFiles;
  /** Refuses with a PickerFailure as the code. */
  ImagePicker: ImagePicker;
  ImageEditor: ImageEditor;
  PhotoLibrary: PhotoLibrary;
  /** `id` is the app's own number for a sound. */
  Audio: {
    requestPermission(): Promise<boolean>;
    startRecording(path: string): Promise<void>;
    stopRecording(): Promise<void>;
    load(id: number, url: string): Promise<number>;
    /** Ends with the sound, or when it is released. */
    play(id: number): Promise<void>;
    release(id: number): void;
  };
  /** Refuses with a number of the radio as the code. */
  BleCentral: Omit<BleCentral, 'onStateChange' | 'startScan' | 'onDisconnected' | 'monitor'> & {
    startScan(duplicates: boolean): Promise<void>;
    notify(target: BleTarget, isWanted: boolean): Promise<void>;
  };
  /** `id` is the app's own number for a connection. Every connection ends with a "close" event. */
  Tcp: {
    connect(id: number, address: TcpAddress): void;
    send(id: number, bytes: number[]): void;
    close(id: number): void;
  };
  /** `id` is the app's own number for a call. */
  VideoCalls: {
    join(id: number, appId: string, channel: VideoChannel): void;
    mute(id: number, what: 'microphone' | 'sound', muted: boolean): void;
    setVoicePitch(id: number, pitch: number): void;
    takeSnapshot(id: number, userId: number, filePath: string): void;
    end(id: number): void;
  };
}

export interface PhoneFacilityEvents {
  Connectivity: { change: Connectivity };
  AppState: { change: AppStateStatus };
  BackKey: { press: undefined };
  Keyboard: {
    /** Whether the keyboard is up. */
    change: boolean;
    /** The person took the code of an SMS from above the keys. */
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
    /** The device's identifier. */
    disconnected: string;
    value: BleTarget & { value: string };
  };
  Tcp: {
    open: { id: number };
    data: { id: number; bytes: number[] };
    /** `reason`: the connection broke, or never came about. */
    close: { id: number; reason?: string };
  };
  /** `picture`: the address of what another side shows. */
  VideoCalls: { news: { call: number; news: VideoCallEvent; picture?: string } };
}
