import { currentGeneralLock, lockLabel } from '../actions/currentLock';
import { lastThemeChange } from '../devices/general/themeTasks';
import { decodeName } from '../devices/lock/fields';
import type { World } from '../world/World';

/**
 * Returns the greeting pictures of the lock at which the simulated user stands. If that lock has no screen,
 * returns those of the lock whose pictures changed last.
 */
export function describeLockDisplay(world: World) {
  const current = currentGeneralLock(world);
  const generalLock = current?.hasFeature('CustomTheme')
    ? current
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
