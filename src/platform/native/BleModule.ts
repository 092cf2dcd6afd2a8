import { nativeModule } from '../nativeModule';

/** Bluetooth towards sanitizers: here the phone is the central. */
export interface BleModuleContract {
  /** iOS: before every getBleStatus. */
  initBle(): Promise<void>;
  /** 0 on, 1 not supported, 2 off, 3 not allowed. */
  getBleStatus(): Promise<number>;
  /** True when Bluetooth is on afterwards. Android. */
  openBle(): Promise<boolean>;
  /**
   * Devices come as events. With a `SanitizerAddress` only that sanitizer may be reported: the app connects to
   * the first one. The second argument may be `undefined`: on Android its type has to be one that can be null.
   */
  scanDevices(...scan: SanitizerScan): Promise<void>;
  stopSearch(): Promise<void>;
  /** The outcome comes as "onBleConnectState". */
  connectDevice(mac: string, connectType: number): Promise<void>;
  /** With the device's address on Android, without on iOS. */
  disConnected(mac?: string): Promise<void>;
  /**
   * One whole frame, of up to 240 bytes. A link carries 20 at once until a larger MTU is agreed on: the
   * native part asks for it, or cuts the frame.
   */
  sendData(frame: number[]): Promise<void>;
}

/** For one sanitizer, so many milliseconds at most, or for all of a kind. */
export type SanitizerScan =
  [filter: SanitizerAddress, timeout: number] | [filter: SanitizerListing, timeout: undefined];

/** One known sanitizer. Empty where its profile lacks the value. */
export interface SanitizerAddress {
  macAddress: string;
  advNameMark: string;
  notifyServiceUUID: string;
  notifyCharacteristicUUID: string;
  sendServiceUUID: string;
  sendCharacteristicUUID: string;
  bleManufacturerId: string;
}

/** All sanitizers of a kind, as the kind's profile tells them apart. */
export interface SanitizerListing {
  marks: string;
  bleManufacturerId: string;
  timeout: number;
}

export interface BleModuleEvents {
  /** One whole frame, which may have come in pieces. */
  onReceiveData: { value: number[] } | null;
  /**
   * 0 the link is up, -1 the device refuses it, -2 it failed, -3 it has ended, -4 the device was not found,
   * -5 Bluetooth went off, -6 it came on, -7 the device is out of reach.
   */
  onBleConnectState: { state: number } | null;
  /** Passed on unread. */
  onUpgradeDevProgress: unknown;
  onDiscoverDevice: DiscoveredSanitizer | null;
}

export interface DiscoveredSanitizer {
  /** The text that `connectDevice` takes. */
  mac: string;
  manufacturerData: number[];
}

export const BleModule = nativeModule<BleModuleContract, BleModuleEvents>('BleModule');
