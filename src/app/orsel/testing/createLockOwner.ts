import { generalLock } from '@simulator/devices/general/generalLocks';
import type { World } from '@simulator/world/World';

/** Robin signs in, who administers a General lock and opens it with 246810. */
export function robinAtHome(world: World, model = 'Z3R') {
  const home = generalLock(world.lock({ model }));
  const account = world.account('13800000001', { nickName: 'Robin' }).owns(home);
  return { home, account, user: world.signIn(account) };
}
