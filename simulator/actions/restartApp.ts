import type { World } from '../world/World';

/** Makes the simulator's page reload the app. `title`: the reason, for the page's list of events. */
export const restartApp = (world: World, title: string) =>
  world.events.add({ kind: 'app', title, app: 'restart' });
