import type { SimulatedPhone } from './protocol';

let current: SimulatedPhone | undefined;

export function simulatedPhone(): SimulatedPhone {
  if (!current) {
    throw new Error('The simulated phone is not available before startPlatform has finished');
  }
  return current;
}

export function setSimulatedPhone(phone: SimulatedPhone) {
  current = phone;
}
