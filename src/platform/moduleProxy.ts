import type { NativeModule } from './nativeModule.types';

export interface ModuleTransport {
  call(operation: string, args: unknown[]): unknown;
  addListener(event: string, handler: (payload: unknown) => void): () => void;
}

/** Holds the operations asked for so far. A class, so that nobody takes it for plain data. */
class Operations {
  [operation: string]: unknown;
}

/**
 * Gives a module whose operations are looked up when they are called: loading the app touches no
 * native part, and one that is missing hurts only those who use it.
 */
export function createModuleProxy<Contract extends object, Events extends object>(
  transport: ModuleTransport,
) {
  const known = new Operations();
  known.addListener = transport.addListener;
  const proxy: unknown = new Proxy(known, {
    get(operations, name) {
      // A module with a `then` would be taken for a promise.
      if (typeof name === 'string' && name !== 'then' && !(name in operations)) {
        operations[name] = (...args: unknown[]) => transport.call(name, args);
      }
      return Reflect.get(operations, name);
    },
  });
  // The contract describes what lies behind the proxy; nothing here can check it.
  return proxy as NativeModule<Contract, Events>;
}
