import { NativeEventEmitter, TurboModuleRegistry } from 'react-native';
import { createModuleProxy } from './moduleProxy';
import type { NoEvents } from './nativeModule.types';

type NativePart = NonNullable<ReturnType<typeof TurboModuleRegistry.get>>;
type EventPart = NonNullable<ConstructorParameters<typeof NativeEventEmitter>[0]>;

export function nativeModule<Contract extends object, Events extends object = NoEvents>(
  name: string,
) {
  return createModuleProxy<Contract, Events>({
    async call(operation, args) {
      const part = findModule(name);
      if (!part) {
        return callWithoutModule(name, operation, args);
      }
      const run: unknown = Reflect.get(part, operation);
      if (typeof run !== 'function') {
        throw new Error(`The native module ${name} has no operation ${operation}`);
      }
      return run.apply(part, args);
    },
    addListener(event, handler) {
      const part = findModule(name);
      if (!part) {
        return () => undefined;
      }
      // Only the app's own event modules have these two; the emitter warns where they are missing.
      const subscription = new NativeEventEmitter(part as EventPart).addListener(event, handler);
      return () => subscription.remove();
    },
  });
}

/** The app can be developed without its own native part; what is released has to have it. */
function findModule(name: string): NativePart | null {
  const part = TurboModuleRegistry.get(name);
  if (!part && !__DEV__) {
    throw missingModuleError(name);
  }
  return part;
}

/** The console takes the lines of the log. Nothing else can be done without the native part. */
function callWithoutModule(name: string, operation: string, [line]: unknown[]) {
  if (!operation.startsWith('Log_')) {
    throw missingModuleError(name);
  }
  console.info(line);
}

const missingModuleError = (name: string) => new Error(`This build has no native module ${name}`);
