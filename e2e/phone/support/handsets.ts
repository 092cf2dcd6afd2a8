import type { Script } from 'node:vm';
import type { SimulatedPhone } from '@platform/simulated/protocol';
import { android, ios } from '@simulator/phone/phoneModels';
import { type Simulator, startSimulator } from '@simulator/server';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { bundleFor } from './builtPhones';
import { Handset } from './Handset';

const kinds = { android, ios };

export type System = keyof typeof kinds;

/**
 * For the top of a file of journeys: gives a phone that nobody has used, in a world with a home full of
 * devices. A journey fails when the app complains, or asks for what isn't there.
 */
export function handsets(): (os: System, facts?: Partial<SimulatedPhone>) => Handset {
  const bundles = new Map<System, Script>();
  let simulator: Simulator;
  let count = 0;
  let used: Handset[] = [];

  beforeAll(async () => {
    simulator = await startSimulator({ port: 0 });
  });

  afterEach(() => {
    const covered = used.filter(({ world }) => world.phone.inUse.has('launch screen'));
    const complaints = used.flatMap((phone) => phone.end());
    used = [];
    expect(covered).toHaveLength(0);
    expect(complaints).toEqual([]);
  });

  afterAll(() => simulator.close());

  return (os, facts) => {
    const bundle = bundles.get(os) ?? bundleFor(os);
    bundles.set(os, bundle);
    count += 1;
    const world = simulator.worlds.get(`phone-${count}`);
    seedSampleWorld(world);
    world.phone.facts = { ...kinds[os], ...facts };
    const phone = new Handset(world, simulator.origin, bundle);
    used.push(phone);
    return phone;
  };
}
