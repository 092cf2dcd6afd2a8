import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';

type Operation = (...args: never[]) => unknown;
type Operations<Module> = { readonly [Name in keyof Module]: Operation };

type AsyncMethods<Module> = {
  [Name in keyof Module]: Module[Name] extends (...args: never[]) => Promise<unknown>
    ? Name
    : never;
}[keyof Module];
type VoidMethods<Module> = Exclude<keyof Module, AsyncMethods<Module>>;

/** Makes functions of a native module's operations whose failures are told in the log. */
export function wrapNativeModule<Module extends Operations<Module>>(name: string, module: Module) {
  // A failed start of the operation counts like a refusal.
  const run = async (operation: keyof Module, args: readonly unknown[]) =>
    Reflect.apply(module[operation], module, args);

  // Neither the arguments nor the native part's own words, which may quote them.
  const logError = (operation: keyof Module, refusal: unknown) =>
    Log_W(`${name} ${String(operation)} is error, code -> `, nativeErrorCode(refusal));

  return {
    /** Gives the native answer, or fails with the native error. */
    wrapAsync:
      <Name extends AsyncMethods<Module>>(operation: Name) =>
      async (...args: Parameters<Module[Name]>): Promise<Awaited<ReturnType<Module[Name]>>> => {
        try {
          return await run(operation, args);
        } catch (error) {
          logError(operation, error);
          throw error;
        }
      },

    /** For operations that answer nothing: nobody hears of a failure either. */
    wrapVoid:
      <Name extends VoidMethods<Module>>(operation: Name) =>
      (...args: Parameters<Module[Name]>): void => {
        run(operation, args).catch((error) => logError(operation, error));
      },
  };
}
