import { currentGeneralLock, lockLabel } from '../actions/currentLock';
import { lastThemeChange } from '../devices/general/themeTasks';
import { decodeName } from '../devices/lock/fields';
import type { World } from '../world/World';

/**
 * With which pictures a lock greets its people: the lock at which the person stands or, when that has no
 * screen, the one that has last changed them.
 */
export function lockScreen(world: World) {
  const atHand = currentGeneralLock(world);
  const generalLock = atHand?.hasFeature('CustomTheme')
    ? atHand
    : lastThemeChange(world).generalLock;
  return (
    generalLock && {
      title: lockLabel(generalLock.lock),
      greetings: generalLock.lock.users.map((user) => ({
        name: decodeName(user.name),
        pictures: generalLock.themes.getGreeting(user),
      })),
    }
  );
}
