import type { NativeModule } from './nativeModule.types';

export interface ModuleTransport {
  call(operation: string, args: unknown[]): unknown;
  addListener(event: string, handler: (payload: unknown) => void): () => void;
}

/** Caches the generated methods. A class, because MobX would make a plain object observable. */
class Methods {
  [operation: string]: unknown;
}

/** Looks up native methods on the first call, so the app starts even if a native module is missing. */
export function createModuleProxy<Contract extends object, Events extends object>(
  transport: ModuleTransport,
) {
  const methods = new Methods();
  methods.addListener = transport.addListener;
  const proxy: unknown = new Proxy(methods, {
    get(target, name) {
      // With a `then` method, `await` would treat the module as a promise.
      if (typeof name === 'string' && name !== 'then' && !(name in target)) {
        target[name] = (...args: unknown[]) => transport.call(name, args);
      }
      return Reflect.get(target, name);
    },
  });
  return proxy as NativeModule<Contract, Events>;
}
