import { enterWorld, leaveWorld } from '@platform/simulated/enterWorld';
import { type Simulator, startSimulator } from './server';
import type { World } from './world/World';

export interface SimulatedWorld {
  /** A new one for each test. */
  readonly world: World;
  /** Disconnects the app from its phone and connects it again, for example to apply new `phone.properties`. */
  restartApp(): Promise<void>;
}

let runningWorld: World | undefined;

const teardownCallbacks: (() => Promise<void>)[] = [];

/** Registers a cleanup that runs after each test, while the app is still connected to its phone. */
export const beforeWorldEnds = (cleanUp: () => Promise<void>) =>
  void teardownCallbacks.push(cleanUp);

/** Features of the phone that the app has turned on and not released, such as Bluetooth advertising. */
export const unreleasedResources = (): string[] => [...(runningWorld?.phone.inUse ?? [])];

/**
 * Call at the top of a test file or `describe`. Starts the simulator in-process, and a new world before each
 * test.
 */
export function simulatedWorld(): SimulatedWorld {
  let simulator: Simulator;
  let world: World;
  let count = 0;

  const restartApp = () => {
    // Creates the world if it doesn't exist or has ended.
    world = simulator.worlds.get(`test-${count}`);
    runningWorld = world;
    return enterWorld({ id: world.id, simulator: simulator.origin });
  };

  beforeAll(async () => {
    simulator = await startSimulator({ port: 0 });
  });

  beforeEach(async () => {
    count += 1;
    await restartApp();
  });

  afterEach(async () => {
    try {
      for (const cleanUp of teardownCallbacks) {
        await cleanUp();
      }
    } finally {
      leaveWorld();
      world.end();
    }
  });

  afterAll(() => simulator.close());

  return {
    get world() {
      return world;
    },
    restartApp,
  };
}
