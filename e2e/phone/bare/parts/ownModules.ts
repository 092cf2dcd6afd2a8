import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { NativeModuleMock } from '../NativeModuleMock';

const contracts = join(__dirname, '../../../../src/platform/native');

type Operations = Record<string, (...args: unknown[]) => Promise<unknown>>;

/** The app's own native part: each contract is a module, and the simulated phone has them all. */
export const ownModules = readdirSync(contracts).map((file) => {
  const name = file.replace('.ts', '');
  return new NativeModuleMock(name, ({ module, emit }) => {
    const own = module<Operations, Record<string, unknown>>(name);
    const raised = new Set<string>();
    return new Proxy(own, {
      get(operations, key) {
        if (key === 'addListener') {
          return (event: string) => {
            if (!raised.has(event)) {
              raised.add(event);
              operations.addListener(event, (payload) => emit(event, payload));
            }
          };
        }
        return key === 'removeListeners' ? () => undefined : Reflect.get(operations, key);
      },
    });
  });
});
