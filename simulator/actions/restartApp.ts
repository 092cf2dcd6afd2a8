import type { World } from '../world/World';

/** The page for people opens the app anew. */
export const restartApp = (world: World, title: string) =>
  world.events.add({ kind: 'app', title, app: 'restart' });
