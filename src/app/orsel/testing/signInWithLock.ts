import type { World } from '@simulator/world/World';
import { cardFor } from './cardFor';
import { robinAtHome } from './createLockOwner';

/** Robin signs in, who administers a General lock, and the app goes on as Robin. */
export async function robinsLock(world: World, model?: string) {
  const robin = robinAtHome(world, model);
  return { ...robin, card: await cardFor(robin.user, robin.home.deviceId) };
}
