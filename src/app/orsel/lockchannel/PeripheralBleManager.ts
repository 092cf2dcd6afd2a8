import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';

const { wrapAsync } = wrapNativeModule('PeripheralBleModule', PeripheralBleModule);

/**
 * HMAC for `SystemManager`. Rejects with the native error, as all operations of `SystemManager` do, and not
 * with a BLEException.
 */
export const PeripheralBleManager = {
  encryptDataWithHMacsha256: wrapAsync('encryptDataWithHMacsha256'),
};
