import { nativeModule } from '../nativeModule';

/** Bluetooth connection to sanitizers, with the phone as the central. */
export interface BleModuleContract {
  /** iOS only. The app calls it before each `getBleStatus`. */
  initBle(): Promise<void>;
  /** 0: on, 1: not supported, 2: off, 3: not allowed. */
  getBleStatus(): Promise<number>;
  /** Android only. Asks the user to turn on Bluetooth. True if it is on afterwards. */
  openBle(): Promise<boolean>;
  /**
   * Reports devices with `onDiscoverDevice`. For a `SanitizerAddress`, report only this sanitizer, because
   * the app connects to the first reported device. On Android, the second parameter must be nullable, because
   * the app may pass `undefined`.
   */
  scanDevices(...scan: SanitizerScan): Promise<void>;
  stopSearch(): Promise<void>;
  /** `connectType` is always 1. Reports the result with `onBleConnectState`. */
  connectDevice(mac: string, connectType: number): Promise<void>;
  /** Disconnects the sanitizer. `mac` is passed on Android only. */
  disConnected(mac?: string): Promise<void>;
  /**
   * Sends one complete frame of up to 240 bytes. Bluetooth transmits only 20 bytes at once by default, so the
   * native part must request a larger MTU or split the frame.
   */
  sendData(frame: number[]): Promise<void>;
}

/**
 * Arguments of `scanDevices`: the address of one sanitizer and the timeout in ms, or a kind of sanitizers,
 * which contains the timeout.
 */
export type SanitizerScan =
  [filter: SanitizerAddress, timeout: number] | [filter: SanitizerKind, timeout: undefined];

/** One known sanitizer. Values that its profile lacks are empty. */
export interface SanitizerAddress {
  macAddress: string;
  /** Part of the advertised name. */
  advNameMark: string;
  notifyServiceUUID: string;
  notifyCharacteristicUUID: string;
  sendServiceUUID: string;
  sendCharacteristicUUID: string;
  bleManufacturerId: string;
}

/** All sanitizers of a kind, identified by values from the profile of that kind. */
export interface SanitizerKind {
  /** Filters the scan. From the field `BleMark` of the profile. */
  marks: string;
  bleManufacturerId: string;
  /** In ms. */
  timeout: number;
}

export interface BleModuleEvents {
  /** One complete frame, reassembled if it arrived in several parts. */
  onReceiveData: { value: number[] } | null;
  /**
   * 0: connected, -1: rejected by the device, -2: failed, -3: disconnected, -4: device not found, -5:
   * Bluetooth turned off, -6: Bluetooth turned on, -7: device out of range.
   */
  onBleConnectState: { state: number } | null;
  /** Not used yet. */
  onUpgradeDevProgress: unknown;
  onDiscoverDevice: DiscoveredSanitizer | null;
}

export interface DiscoveredSanitizer {
  /** The device ID for `connectDevice`. */
  mac: string;
  manufacturerData: number[];
}

/** For sanitizers. Locks use `PeripheralBleModule`. */
export const BleModule = nativeModule<BleModuleContract, BleModuleEvents>('BleModule');
