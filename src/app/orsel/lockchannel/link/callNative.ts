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

/** `native`: the code with which the native part refused, if any. */
type CodeOf = (native: number | undefined) => number;

/** Has the native part do something. What it refuses with becomes a BLEException. */
export async function callNative<Name extends keyof Phone>(
  operation: Name,
  args: Parameters<Phone[Name]>,
  code: CodeOf = (native) => native ?? BLEException.ERROR_BLE_ERROR,
): Promise<Answer<Name>> {
  const operations: Operations = PeripheralBleModule;
  try {
    return await operations[operation](...args);
  } catch (error) {
    // Neither the arguments nor the native part's own words, which may quote them.
    const given = nativeErrorCode(error);
    Log_W(`PeripheralBleModule ${operation} is error, code -> `, given);
    throw new BLEException(code(given), `${operation} is error`);
  }
}
