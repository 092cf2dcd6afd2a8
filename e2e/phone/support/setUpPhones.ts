import type { Script } from 'node:vm';
import type { SimulatedPhone } from '@platform/simulated/protocol';
import { android, ios } from '@simulator/phone/phoneModels';
import { type Simulator, startSimulator } from '@simulator/server';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { loadBundle } from './builtPhones';
import { PhoneDriver } from './PhoneDriver';

const phoneProperties = { android, ios };

export type System = keyof typeof phoneProperties;

/**
 * Call at the top of a test file. Returns a function that starts the app on a new phone, in a world with
 * sample devices. A test fails if the app logs a warning, crashes or never hides the launch screen.
 */
export function setUpPhones(): (os: System, properties?: Partial<SimulatedPhone>) => PhoneDriver {
  const bundles = new Map<System, Script>();
  let simulator: Simulator;
  let count = 0;
  let phones: PhoneDriver[] = [];

  beforeAll(async () => {
    simulator = await startSimulator({ port: 0 });
  });

  afterEach(() => {
    const onLaunchScreen = phones.filter(({ world }) => world.phone.inUse.has('launch screen'));
    const problems = phones.flatMap((phone) => phone.end());
    phones = [];
    expect(onLaunchScreen).toHaveLength(0);
    expect(problems).toEqual([]);
  });

  afterAll(() => simulator.close());

  return (os, properties) => {
    const bundle = bundles.get(os) ?? loadBundle(os);
    bundles.set(os, bundle);
    count += 1;
    const world = simulator.worlds.get(`phone-${count}`);
    seedSampleWorld(world);
    world.phone.properties = { ...phoneProperties[os], ...properties };
    const phone = new PhoneDriver(world, simulator.origin, bundle);
    phones.push(phone);
    return phone;
  };
}
