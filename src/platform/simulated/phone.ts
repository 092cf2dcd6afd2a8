import type { SimulatedPhone } from './protocol';

let current: SimulatedPhone | undefined;

/** Returns the properties of the simulated phone. Throws before the phone is connected. */
export function simulatedPhone(): SimulatedPhone {
  if (!current) {
    throw new Error('The simulated phone is not available before startPlatform has finished');
  }
  return current;
}

export function setSimulatedPhone(phone: SimulatedPhone) {
  current = phone;
}
