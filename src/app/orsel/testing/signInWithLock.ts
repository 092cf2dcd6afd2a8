import type { World } from '@simulator/world/World';
import { createLockOwner } from './createLockOwner';
import { signInAndLoadCard } from './signInAndLoadCard';

/** Signs the app in as Robin, the administrator of a new General lock. */
export async function signInWithLock(world: World, model?: string) {
  const lockAndOwner = createLockOwner(world, model);
  return {
    ...lockAndOwner,
    card: await signInAndLoadCard(lockAndOwner.user, lockAndOwner.generalLock.deviceId),
  };
}
