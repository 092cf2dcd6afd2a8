import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';
import { type KeyPair, newKeyPair } from './cipher';

/**
 * The locks' key pairs, by serial. The simulated phone and cloud encrypt with them. The app itself encrypts
 * with those of `certificateKey`.
 */
const keys = perWorld(() => new Map<string, KeyPair>());

export function lockKey(world: World, serial: string): KeyPair {
  const key = keys(world).get(serial) ?? newKeyPair();
  keys(world).set(serial, key);
  return key;
}
