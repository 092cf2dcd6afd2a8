import type { SimulatedPhone } from './protocol';

let current: SimulatedPhone | undefined;

/** What the phone told of itself. Throws for code that asks while modules still load. */
export function simulatedPhone(): SimulatedPhone {
  if (!current) {
    throw new Error('The phone is asked for before startPlatform was ready');
  }
  return current;
}

export function setSimulatedPhone(phone: SimulatedPhone) {
  current = phone;
}
