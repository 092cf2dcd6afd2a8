import type { World } from '@simulator/world/World';
import { cardFor } from './cardFor';
import { createLockOwner } from './createLockOwner';

/** Robin signs in, who administers a General lock, and the app goes on as Robin. */
export async function signInWithLock(world: World, model?: string) {
  const robin = createLockOwner(world, model);
  return { ...robin, card: await cardFor(robin.user, robin.generalLock.deviceId) };
}
