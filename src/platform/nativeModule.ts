import { NativeEventEmitter, TurboModuleRegistry } from 'react-native';
import { createModuleProxy } from './moduleProxy';
import type { NoEvents } from './nativeModule.types';

type TurboModule = NonNullable<ReturnType<typeof TurboModuleRegistry.get>>;
type EventModule = NonNullable<ConstructorParameters<typeof NativeEventEmitter>[0]>;

export function nativeModule<Contract extends object, Events extends object = NoEvents>(
  name: string,
) {
  return createModuleProxy<Contract, Events>({
    async call(operation, args) {
      const module = findModule(name);
      if (!module) {
        return callWithoutModule(name, operation, args);
      }
      const run: unknown = Reflect.get(module, operation);
      if (typeof run !== 'function') {
        throw new Error(`The native module ${name} has no operation ${operation}`);
      }
      return run.apply(module, args);
    },
    addListener(event, handler) {
      const module = findModule(name);
      if (!module) {
        return () => undefined;
      }
      // `NativeEventEmitter` needs `addListener` and `removeListeners`. All modules with events have them.
      const subscription = new NativeEventEmitter(module as EventModule).addListener(
        event,
        handler,
      );
      return () => subscription.remove();
    },
  });
}

/** Returns null if the module is missing, so that development builds can start. Throws in a release. */
function findModule(name: string): TurboModule | null {
  const module = TurboModuleRegistry.get(name);
  if (!module && !__DEV__) {
    throw missingModuleError(name);
  }
  return module;
}

/** Writes log lines to the console. All other operations need the native module. */
function callWithoutModule(name: string, operation: string, [line]: unknown[]) {
  if (!operation.startsWith('Log_')) {
    throw missingModuleError(name);
  }
  console.info(line);
}

const missingModuleError = (name: string) => new Error(`This build has no native module ${name}`);
