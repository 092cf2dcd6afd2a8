import { BLEException } from '@orsel/foundation/errors/BLEException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import {
  type PeripheralBleModuleContract as Contract,
  PeripheralBleModule,
} from '@platform/native/PeripheralBleModule';

type Result<Name extends keyof Contract> = Awaited<ReturnType<Contract[Name]>>;
type Operations = {
  [Name in keyof Contract]: (...args: Parameters<Contract[Name]>) => Promise<Result<Name>>;
};

type ErrorCodeMapper = (nativeCode: number | undefined) => number;

/** Calls an operation of the native module. Rejects with a BLEException. */
export async function callNative<Name extends keyof Contract>(
  operation: Name,
  args: Parameters<Contract[Name]>,
  toErrorCode: ErrorCodeMapper = (nativeCode) => nativeCode ?? BLEException.ERROR_BLE_ERROR,
): Promise<Result<Name>> {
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
