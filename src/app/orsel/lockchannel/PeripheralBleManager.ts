import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';

const { wrapAsync } = wrapNativeModule('PeripheralBleModule', PeripheralBleModule);

/** The check value for those below the lock channel. It fails with the native part's own error. */
export const PeripheralBleManager = {
  encryptDataWithHMacsha256: wrapAsync('encryptDataWithHMacsha256'),
};
