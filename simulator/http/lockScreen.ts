import { generalAtHand, nameOf } from '../actions/currentLock';
import { lastGreeting } from '../devices/general/themeTasks';
import { nameIn } from '../devices/lock/fields';
import type { World } from '../world/World';

/**
 * With which pictures a lock greets its people: the lock at which the person stands or, when that has no
 * screen, the one that has last changed them.
 */
export function lockScreen(world: World) {
  const atHand = generalAtHand(world);
  const home = atHand?.has('CustomTheme') ? atHand : lastGreeting(world).home;
  return (
    home && {
      title: nameOf(home.lock),
      greetings: home.lock.users.map((user) => ({
        name: nameIn(user.name),
        pictures: home.themes.greetingOf(user),
      })),
    }
  );
}
