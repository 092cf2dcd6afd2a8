/**
 * Bluetooth LE with the phone as the central. Transmitted values are Base64. Device IDs are valid only on
 * this phone. Methods reject with a `BleFailure` if the phone reports a reason.
 */
export interface BleCentral {
  state(): Promise<BleState>;
  onStateChange(handler: (state: BleState) => void): () => void;
  /**
   * Scans for all devices. With `allowDuplicates`, reports every advertisement of a device, not only the
   * first.
   */
  startScan(
    allowDuplicates: boolean,
    handler: (error: BleFailure | null, device: ScannedDevice | null) => void,
  ): Promise<void>;
  stopScan(): Promise<void>;
  connect(deviceId: string): Promise<void>;
  disconnect(deviceId: string): Promise<void>;
  onDisconnected(deviceId: string, handler: (error: BleFailure | null) => void): () => void;
  /** Reads the services and characteristics from the device. Required before `characteristics`. */
  discover(deviceId: string): Promise<GattService[]>;
  characteristics(deviceId: string, service: string): Promise<BleCharacteristic[]>;
  write(target: BleTarget, value: string, withResponse: boolean): Promise<void>;
  monitor(
    target: BleTarget,
    handler: (error: BleFailure | null, value: string | null) => void,
  ): () => void;
}

export type BleState =
  'Unknown' | 'Resetting' | 'Unsupported' | 'Unauthorized' | 'PoweredOff' | 'PoweredOn';

export interface BleFailure {
  errorCode: number;
  message: string;
}

export interface ScannedDevice {
  id: string;
  name: string | null;
  localName: string | null;
  rssi: number | null;
  serviceData: Record<string, string> | null;
  serviceUUIDs: string[] | null;
}

export interface GattService {
  uuid: string;
  isPrimary: boolean;
}

export interface BleCharacteristic {
  uuid: string;
  isReadable: boolean;
  isWritableWithResponse: boolean;
  isWritableWithoutResponse: boolean;
  isNotifiable: boolean;
  isIndicatable: boolean;
}

export interface BleTarget {
  deviceId: string;
  service: string;
  characteristic: string;
}
