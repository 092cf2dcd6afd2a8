import type { World } from '@simulator/world/World';
import { cardFor } from './cardFor';
import { createLockOwner } from './createLockOwner';

/** Signs the app in as Robin, the administrator of a new General lock. */
export async function signInWithLock(world: World, model?: string) {
  const robin = createLockOwner(world, model);
  return { ...robin, card: await cardFor(robin.user, robin.generalLock.deviceId) };
}
