import type { SanitizerAddress } from '@platform/native/BleModule';

/** Scan filter for one sanitizer: its address and the Bluetooth identifiers of its model. */
export class BleSanitizerModel implements SanitizerAddress {
  constructor(
    public macAddress = '',
    public advNameMark = '',
    public notifyServiceUUID = '',
    public notifyCharacteristicUUID = '',
    public sendServiceUUID = '',
    public sendCharacteristicUUID = '',
    public bleManufacturerId = '',
  ) {}
}
