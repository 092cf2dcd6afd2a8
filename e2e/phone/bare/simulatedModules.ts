import { createModuleProxy } from '@platform/moduleProxy';
import { callModule } from '@simulator/phone/callModule';
import type { World } from '@simulator/world/World';
import { Emitter, type PhoneContext } from './NativeModuleMock';

/** Converts a value to JSON and back, like the messages between the simulator and the app in a browser. */
const copy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value));

/** Returns a function that finds a module of the simulated phone by name. */
export function simulatedModules(
  world: World,
  withCrashHandling: PhoneContext['withCrashHandling'],
): PhoneContext['module'] {
  const listeners = new Emitter();
  const dispatch = withCrashHandling((event: string, payload: unknown) =>
    listeners.emit(event, copy(payload)),
  );
  const disconnect = world.phone.connect(({ module, event, payload }) =>
    dispatch(`${module} ${event}`, payload),
  );
  world.onEnd(disconnect);
  return (name) =>
    createModuleProxy({
      async call(operation, args) {
        // The ID only matters in a browser, where it matches a response to its call.
        const call = { id: 0, module: name, operation, args: copy(args) };
        const response = await callModule(world, call);
        if ('error' in response) {
          const { message, ...details } = response.error;
          throw Object.assign(new Error(message), details);
        }
        return copy(response.value);
      },
      addListener: (event, handler) => listeners.addListener(`${name} ${event}`, handler).remove,
    });
}
