import { createModuleProxy } from '@platform/moduleProxy';
import { callModule } from '@simulator/phone/callModule';
import type { World } from '@simulator/world/World';
import { Emitter, type PhoneContext } from './NativeModuleMock';

/** As over the app's connection in a browser: neither side can change what the other holds. */
const copy = <Value>(value: Value): Value =>
  value === undefined ? value : JSON.parse(JSON.stringify(value));

/** The modules of the simulated phone, by which the native parts do what they do. */
export function simulatedModules(
  world: World,
  guarded: PhoneContext['guarded'],
): PhoneContext['module'] {
  const listeners = new Emitter();
  const hear = guarded((event: string, payload: unknown) => listeners.emit(event, copy(payload)));
  const leave = world.phone.connect(({ module, event, payload }) =>
    hear(`${module} ${event}`, payload),
  );
  world.onEnd(leave);
  return (name) =>
    createModuleProxy({
      async call(operation, args) {
        const call = { id: 0, module: name, operation, args: copy(args) };
        const answer = await callModule(world, call);
        if ('error' in answer) {
          const { message, ...more } = answer.error;
          throw Object.assign(new Error(message), more);
        }
        return copy(answer.value);
      },
      addListener: (event, handler) => listeners.addListener(`${name} ${event}`, handler).remove,
    });
}
