import type { SanitizerAddress } from '@platform/native/BleModule';

/** One sanitizer to scan for: its address, and how its model makes itself known. */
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
