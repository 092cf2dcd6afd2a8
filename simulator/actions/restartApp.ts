import type { World } from '../world/World';

/** Makes the panel reload the app. */
export const restartApp = (world: World, title: string) =>
  world.events.add({ kind: 'app', title, app: 'restart' });
