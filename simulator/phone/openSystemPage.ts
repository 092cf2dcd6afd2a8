import type { World } from '../world/World';

/** Opens one of the phone's own screens, such as its settings. */
export function openSystemPage(world: World, name: string) {
  world.events.add({ kind: 'link', title: name, text: 'Opened outside the app' });
}
