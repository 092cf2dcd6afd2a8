import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import type { World } from '@simulator/world/World';

/**
 * Creates a General lock and its administrator Robin, whose password on the lock is 246810. `user` is signed
 * in to the cloud, but not yet in the app.
 */
export function createLockOwner(world: World, model = 'Z3R') {
  const generalLock = getGeneralLock(world.lock({ model }));
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(generalLock);
  return { generalLock, account, user: world.signIn(account) };
}
