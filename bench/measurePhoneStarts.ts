import { type Profiler, Session } from 'node:inspector/promises';
import { setFlagsFromString } from 'node:v8';
import type { Script } from 'node:vm';
import type { World } from '@simulator/world/World';
import { startApp } from '../e2e/phone/bare/startApp';
import { loadBundle } from '../e2e/phone/support/builtPhones';
import { PhoneDriver } from '../e2e/phone/support/PhoneDriver';
import { signIn } from '../e2e/phone/support/signIn';
import { findVisibleViews, hasText } from '../e2e/phone/support/visibleViews';
import { measureInterleaved } from './measureInterleaved';
import { firstDevicePrefix, seedDevices } from './seedDevices';

const RUNS = 25;
/** The name that `loadBundle` gives the bundle. */
const BUNDLE = 'android.js';
const firstCard = new RegExp(`^${firstDevicePrefix}`);

// Turns off the JIT compilers, because a phone's engine has none.
const flags = ['--no-opt', '--no-maglev', '--no-sparkplug'];

/**
 * Runs the phone's bundles in Node. Returns the script time in ms from the start until the first card is
 * rendered. `folders` contain the bundles of this app and of the small app in `bench/bare`.
 */
export async function measurePhoneStarts(
  world: World,
  simulator: string,
  folders: readonly string[],
) {
  flags.forEach(setFlagsFromString);
  // "66" is Thailand, which the app preselects in English.
  seedDevices(world, 5, '66');
  const [app, bare] = folders.map((folder) => loadBundle('android', folder)) as [Script, Script];
  const phone = new PhoneDriver(world, simulator, app);
  await signIn(phone);
  await phone.waitForText(firstCard);
  // The app stores the devices after it has shown them.
  await phone.advanceTime(3000);
  phone.quitApp();

  const session = new Session();
  session.connect();
  await session.post('Profiler.enable');
  const measure = async (bundle: Script, component?: string) => {
    await session.post('Profiler.start');
    const start = { bundle, component, world, simulator, onProblem: console.warn };
    const running = startApp(start);
    while (!findVisibleViews(running.views.rootViews).some((view) => hasText(firstCard, view))) {
      await new Promise(setImmediate);
    }
    const { loadedModuleCount: modules } = running;
    const { profile } = await session.post('Profiler.stop');
    running.end();
    return { time: scriptTime(profile), modules };
  };
  // `registerRootComponent` in `bench/bare` uses the name "main".
  return measureInterleaved(RUNS, { app: () => measure(app), bare: () => measure(bare, 'main') });
}

/** Returns the time of the app's script in ms, without the simulated phone, which runs in the same process. */
function scriptTime({ nodes, samples = [], timeDeltas = [] }: Profiler.Profile): number {
  const isAppScript = new Map(nodes.map(({ id, callFrame }) => [id, callFrame.url === BUNDLE]));
  const spent = timeDeltas.filter((_, index) => isAppScript.get(samples[index] ?? 0));
  return spent.reduce((sum, time) => sum + time, 0) / 1000;
}
