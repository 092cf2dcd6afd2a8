import { enterWorld, leaveWorld } from '@platform/simulated/enterWorld';
import { type Simulator, startSimulator } from './server';
import type { World } from './world/World';

export interface SimulatedWorld {
  /** A new one for each test. */
  readonly world: World;
  /** Ends the app's connection to its phone and starts it anew: changed phone facts show then. */
  restartApp(): Promise<void>;
}

let running: World | undefined;

const teardownCallbacks: (() => Promise<void>)[] = [];

/** For what a test has to put right while the app still has its phone. */
export const beforeWorldEnds = (act: () => Promise<void>) => void teardownCallbacks.push(act);

/** What the app of the running test has switched on in its phone and not off again. */
export const unreleasedResources = (): string[] => [...(running?.phone.inUse ?? [])];

/**
 * For the top of a test file or of a `describe`: runs the simulator in this very process and puts
 * the app on the phone of a fresh world before each test.
 */
export function simulatedWorld(): SimulatedWorld {
  let simulator: Simulator;
  let world: World;
  let count = 0;

  const restartApp = () => {
    // The test may have reset its world.
    world = simulator.worlds.get(`test-${count}`);
    running = world;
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
      for (const act of teardownCallbacks) {
        await act();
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
