import { wrapNativeModule } from '@orsel/cloud/bridges/wrapNativeModule';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';

const { wrapAsync } = wrapNativeModule('PeripheralBleModule', PeripheralBleModule);

/** Computes the checksum of cloud requests (`chkval`). */
export const PeripheralBleManager = {
  encryptDataWithHMacsha256: wrapAsync('encryptDataWithHMacsha256'),
};
