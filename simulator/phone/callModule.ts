import { join } from 'node:path';
import type { PhoneCall, PhoneCallError, PhoneResult } from '@platform/simulated/protocol';
import { loadParts } from '../loadParts';
import { ServiceError } from '../ServiceError';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { PhoneError } from './PhoneError';
import { type NamedOperations, PhoneModule } from './PhoneModule';

const modules = perWorld((world) => {
  const byName = new Map<string, NamedOperations>();
  for (const { name, operations } of loadParts(join(__dirname, 'modules'), PhoneModule)) {
    byName.set(name, { ...byName.get(name), ...operations(world) });
  }
  return byName;
});

export async function callModule(
  world: World,
  { id, module, operation, args }: PhoneCall,
): Promise<PhoneResult | PhoneCallError> {
  const operations = modules(world).get(module);
  const run = operations && Object.hasOwn(operations, operation) && operations[operation];
  if (!run) {
    const message = `${module}.${operation} has no handler: see simulator/phone/modules`;
    world.events.add({ kind: 'trouble', title: 'Unexpected call to the phone', text: message });
    return { id, error: { code: 'E_NOT_SIMULATED', message } };
  }
  try {
    // The arguments need no check: the compiler checks the app's calls against the same types.
    return { id, value: await run(...(args as never[])) };
  } catch (error) {
    if (error instanceof ServiceError || error instanceof PhoneError) {
      return { id, error: { code: String(error.code), message: error.message } };
    }
    return { id, error: { message: String(error) } };
  }
}
