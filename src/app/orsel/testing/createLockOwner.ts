import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import type { World } from '@simulator/world/World';

/** Robin signs in, who administers a General lock and opens it with 246810. */
export function createLockOwner(world: World, model = 'Z3R') {
  const generalLock = getGeneralLock(world.lock({ model }));
  const account = world.account('13800000001', { nickName: 'Robin' }).addDevices(generalLock);
  return { generalLock, account, user: world.signIn(account) };
}
