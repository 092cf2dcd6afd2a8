import { createModuleProxy } from './moduleProxy';
import type { NoEvents } from './nativeModule.types';
import { addPhoneListener, callPhone } from './simulated/connection';

export function nativeModule<Contract extends object, Events extends object = NoEvents>(
  name: string,
) {
  return createModuleProxy<Contract, Events>({
    call: (operation, args) => callPhone(name, operation, args),
    addListener: (event, handler) => addPhoneListener(name, event, handler),
  });
}
