import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';

type Method = (...args: never[]) => unknown;
type Methods<Module> = { readonly [Name in keyof Module]: Method };

type AsyncMethods<Module> = {
  [Name in keyof Module]: Module[Name] extends (...args: never[]) => Promise<unknown>
    ? Name
    : never;
}[keyof Module];
type VoidMethods<Module> = Exclude<keyof Module, AsyncMethods<Module>>;

/** Returns functions that wrap a native module's methods and log their errors. */
export function wrapNativeModule<Module extends Methods<Module>>(name: string, module: Module) {
  // Async, so that a synchronous error also becomes a rejection.
  const call = async (method: keyof Module, args: readonly unknown[]) =>
    Reflect.apply(module[method], module, args);

  // Logs only the error code, because arguments and native messages may contain secrets.
  const logError = (method: keyof Module, error: unknown) =>
    Log_W(`${name} ${String(method)} is error, code -> `, nativeErrorCode(error));

  return {
    wrapAsync:
      <Name extends AsyncMethods<Module>>(method: Name) =>
      async (...args: Parameters<Module[Name]>): Promise<Awaited<ReturnType<Module[Name]>>> => {
        try {
          return await call(method, args);
        } catch (error) {
          logError(method, error);
          throw error;
        }
      },

    /** For methods without a result. Errors are only logged. */
    wrapVoid:
      <Name extends VoidMethods<Module>>(method: Name) =>
      (...args: Parameters<Module[Name]>): void => {
        call(method, args).catch((error) => logError(method, error));
      },
  };
}
