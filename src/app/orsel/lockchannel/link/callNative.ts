import { BLEException } from '@orsel/foundation/errors/BLEException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import {
  PeripheralBleModule,
  type PeripheralBleModuleContract as Phone,
} from '@platform/native/PeripheralBleModule';

type Answer<Name extends keyof Phone> = Awaited<ReturnType<Phone[Name]>>;
type Operations = {
  [Name in keyof Phone]: (...args: Parameters<Phone[Name]>) => Promise<Answer<Name>>;
};

/** Maps the native error code, if any, to the code of the BLEException. */
type ErrorCodeMapper = (native: number | undefined) => number;

/** Calls an operation of the native module. Rejects with a BLEException. */
export async function callNative<Name extends keyof Phone>(
  operation: Name,
  args: Parameters<Phone[Name]>,
  toErrorCode: ErrorCodeMapper = (native) => native ?? BLEException.ERROR_BLE_ERROR,
): Promise<Answer<Name>> {
  const operations: Operations = PeripheralBleModule;
  try {
    return await operations[operation](...args);
  } catch (error) {
    // The arguments may be secret, and the native error message may quote them. So only the code is logged.
    const nativeCode = nativeErrorCode(error);
    Log_W(`PeripheralBleModule ${operation} is error, code -> `, nativeCode);
    throw new BLEException(toErrorCode(nativeCode), `${operation} is error`);
  }
}
