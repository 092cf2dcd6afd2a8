import type { World } from '../world/World';

/** One of the phone's own pages covers the app. */
export function openSystemPage(world: World, name: string) {
  world.events.add({ kind: 'link', title: name, text: "One of the phone's own pages" });
}
