import { type Profiler, Session } from 'node:inspector/promises';
import { setFlagsFromString } from 'node:v8';
import type { Script } from 'node:vm';
import type { World } from '@simulator/world/World';
import { startApp } from '../e2e/phone/bare/startApp';
import { bundleFor } from '../e2e/phone/support/builtPhones';
import { Handset } from '../e2e/phone/support/Handset';
import { signIn } from '../e2e/phone/support/signIn';
import { findVisibleViews, hasText } from '../e2e/phone/support/visibleViews';
import { measureInterleaved } from './measureInterleaved';
import { firstDeviceName, seedDevices } from './seedDevices';

const RUNS = 25;
/** As `bundleFor` names it. */
const BUNDLE = 'android.js';
const firstCard = new RegExp(`^${firstDeviceName}`);

// A phone's engine runs a bundle as it is, and compiles nothing on the way.
const flags = ['--no-opt', '--no-maglev', '--no-sparkplug'];

/**
 * The milliseconds of script from a start on a phone until the first card is drawn. Our app starts for
 * somebody who has signed in there, `bare` is the one with fixed cards.
 */
export async function measurePhoneStarts(
  world: World,
  simulator: string,
  folders: readonly string[],
) {
  flags.forEach(setFlagsFromString);
  // Where a phone begins that nobody has told otherwise.
  seedDevices(world, 5, '66');
  const [app, bare] = folders.map((folder) => bundleFor('android', folder)) as [Script, Script];
  const phone = new Handset(world, simulator, app);
  await signIn(phone);
  await phone.shows(firstCard);
  await phone.advanceTime(3000);
  phone.quitApp();

  const session = new Session();
  session.connect();
  await session.post('Profiler.enable');
  const measure = async (bundle: Script, component?: string) => {
    await session.post('Profiler.start');
    const start = { bundle, component, world, simulator, complain: console.warn };
    const running = startApp(start);
    while (!findVisibleViews(running.views.drawn).some((view) => hasText(firstCard, view))) {
      await new Promise(setImmediate);
    }
    const { modulesRun: modules } = running;
    const { profile } = await session.post('Profiler.stop');
    running.end();
    return { time: scriptTime(profile), modules };
  };
  return measureInterleaved(RUNS, { app: () => measure(app), bare: () => measure(bare, 'main') });
}

/** What the phone does for the app in this very process doesn't count. */
function scriptTime({ nodes, samples = [], timeDeltas = [] }: Profiler.Profile): number {
  const isOwn = new Map(nodes.map(({ id, callFrame }) => [id, callFrame.url === BUNDLE]));
  const spent = timeDeltas.filter((_, sample) => isOwn.get(samples[sample] ?? 0));
  return spent.reduce((sum, time) => sum + time, 0) / 1000;
}
