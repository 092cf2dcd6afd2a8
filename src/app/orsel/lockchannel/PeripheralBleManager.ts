import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';

const { wrapAsync } = wrapNativeModule('PeripheralBleModule', PeripheralBleModule);

/** HMAC for `SystemManager`, whose operations reject with the native error instead of a BLEException. */
export const PeripheralBleManager = {
  encryptDataWithHMacsha256: wrapAsync('encryptDataWithHMacsha256'),
};
