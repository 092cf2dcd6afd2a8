import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';

const { wrapAsync } = wrapNativeModule('PeripheralBleModule', PeripheralBleModule);

/**
 * Despite its name, only computes the `chkval` checksum of cloud requests, for `SystemManager`.
 * `PhoneKeyStore` has the same method, but rejects with a BLEException instead of the native error.
 */
export const PeripheralBleManager = {
  encryptDataWithHMacsha256: wrapAsync('encryptDataWithHMacsha256'),
};
