import { perWorld } from '../world/perWorld';
import { type KeyPair, newKeyPair } from './cipher';

/** By the lock's serial. The lock has the private half, and gives the other to the cloud. */
const keys = perWorld(() => new Map<string, KeyPair>());

export function lockKey(world: Parameters<typeof keys>[0], serial: string): KeyPair {
  const key = keys(world).get(serial) ?? newKeyPair();
  keys(world).set(serial, key);
  return key;
}
