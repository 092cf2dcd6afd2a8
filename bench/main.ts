import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startSimulator } from '@simulator/server';
import { chromium } from 'playwright-core';
import { bundle } from '../e2e/support/build';
import { serveApp } from '../e2e/support/site';
import { findChromium } from '../scripts/lib/chromium.cjs';
import { bundleSize } from './bundleSize';
import { moveIn } from './moveIn';
import { timeTo } from './timeTo';

// Better missed now than after all the bundling.
const executablePath = findChromium();
const folder = mkdtempSync(join(tmpdir(), 'lumora-bench-'));
const out = (app: string, platform: string) => join(folder, `${app}-${platform}`);
const apps = { app: '.', empty: 'bench/empty' } as const;

async function sizes(platform: 'web' | 'android') {
  const [app = 0, empty = 0] = await Promise.all(
    Object.entries(apps).map(async ([name, path]) => {
      await bundle(path, platform, out(name, platform));
      return bundleSize(out(name, platform), platform);
    }),
  );
  return { app, empty };
}

const row = (what: string, app: number, other: number, unit: string) => ({
  what,
  here: `${Math.round(app)} ${unit}`,
  beside: `${Math.round(other)} ${unit}`,
  ratio: (app / other).toFixed(2),
});

async function main() {
  console.log('Bundling …');
  const web = await sizes('web');
  const android = await sizes('android');

  console.log('Measuring …');
  const [simulator, app, empty, browser] = await Promise.all([
    startSimulator({ port: 0 }),
    serveApp(out('app', 'web')),
    serveApp(out('empty', 'web')),
    chromium.launch({ executablePath }),
  ]);
  const newPhone = () => browser.newContext({ viewport: { width: 375, height: 812 } });
  const addressIn = (world: string) =>
    `${app.address}/?world=${world}&simulator=${encodeURIComponent(simulator.origin)}`;

  const home = async (count: number) => {
    const world = simulator.worlds.get(`home-${count}`);
    const phone = await newPhone();
    const lastOnScreen = await moveIn({ world, phone, address: addressIn(world.id), count });
    return timeTo(lastOnScreen, addressIn(world.id), async () => phone);
  };
  const first = {
    app: await timeTo('Agree', addressIn('new'), newPhone),
    empty: await timeTo('first screen', empty.address, newPhone),
  };
  const cards = { five: await home(5), fiveHundred: await home(500) };

  console.table([
    row('browser bundle, this app : an empty one', web.app, web.empty, 'kB'),
    row('Android bundle, this app : an empty one', android.app, android.empty, 'kB'),
    row('first screen, this app : an empty one', first.app, first.empty, 'ms'),
    row('home with 500 devices : with 5', cards.fiveHundred, cards.five, 'ms'),
    row('home with 5 devices : an empty app', cards.five, first.empty, 'ms'),
  ]);

  await browser.close();
  await simulator.close();
  app.server.close();
  empty.server.close();
}

main()
  .finally(() => rmSync(folder, { recursive: true, force: true }))
  .then(
    () => process.exit(),
    (error: unknown) => {
      console.error(error);
      process.exit(1);
    },
  );
