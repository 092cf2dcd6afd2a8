import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { NativeModuleMock } from '../NativeModuleMock';

const contractsFolder = join(__dirname, '../../../../src/platform/native');

type Operations = Record<string, (...args: unknown[]) => Promise<unknown>>;

/** Mocks the app's own native modules. The simulated phone implements one for each contract file. */
export const ownModules = readdirSync(contractsFolder).map((file) => {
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
