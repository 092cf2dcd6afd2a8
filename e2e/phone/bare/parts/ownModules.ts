import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { NativeModuleMock } from '../NativeModuleMock';

const moduleTypesFolder = join(__dirname, '../../../../src/platform/native');

type Operations = Record<string, (...args: unknown[]) => Promise<unknown>>;

/**
 * Mocks the app's own native modules, which the simulated phone implements. src/platform/native has one file
 * for each module.
 */
export const ownModules = readdirSync(moduleTypesFolder).map((file) => {
  const name = file.replace('.ts', '');
  return new NativeModuleMock(name, ({ module, emit }) => {
    const simulatedModule = module<Operations, Record<string, unknown>>(name);
    const subscribedEvents = new Set<string>();
    return new Proxy(simulatedModule, {
      get(operations, key) {
        if (key === 'addListener') {
          // React Native calls this for each listener. A second subscription would emit each event twice.
          return (event: string) => {
            if (!subscribedEvents.has(event)) {
              subscribedEvents.add(event);
              operations.addListener(event, (payload) => emit(event, payload));
            }
          };
        }
        return key === 'removeListeners' ? () => undefined : Reflect.get(operations, key);
      },
    });
  });
});
