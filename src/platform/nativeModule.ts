import { NativeEventEmitter, TurboModuleRegistry } from 'react-native';
import { moduleProxy } from './moduleProxy';
import type { NoEvents } from './nativeModule.types';

type NativePart = NonNullable<ReturnType<typeof TurboModuleRegistry.get>>;

function nativePart(name: string): NativePart {
  const part = TurboModuleRegistry.get(name);
  if (!part) {
    throw new Error(`This build has no native module ${name}`);
  }
  return part;
}

export function nativeModule<Contract extends object, Events extends object = NoEvents>(
  name: string,
) {
  return moduleProxy<Contract, Events>({
    async call(operation, args) {
      const part = nativePart(name);
      const run: unknown = Reflect.get(part, operation);
      if (typeof run !== 'function') {
        throw new Error(`The native module ${name} has no operation ${operation}`);
      }
      return run.apply(part, args);
    },
    addListener(event, handler) {
      const part = nativePart(name);
      // Only the app's own event modules have these two; the emitter warns where they are missing.
      const subscription = new NativeEventEmitter(part as EventPart).addListener(event, handler);
      return () => subscription.remove();
    },
  });
}

type EventPart = NonNullable<ConstructorParameters<typeof NativeEventEmitter>[0]>;
