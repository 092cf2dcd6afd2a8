import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startSimulator } from '@simulator/server';
import { chromium } from 'playwright-core';
import { bundle } from '../e2e/support/build';
import { serveApp } from '../e2e/support/serveApp';
import { findChromium } from '../scripts/lib/chromium.cjs';
import { bundleSize } from './bundleSize';
import { measurePageStarts } from './measurePageStarts';
import { measurePhoneStarts } from './measurePhoneStarts';
import { type PreparedHome, prepareHome } from './prepareHome';
import { firstDevicePrefix } from './seedDevices';

// Exits now, and not after bundling, if Chromium is missing.
const executablePath = findChromium();
const folder = mkdtempSync(join(tmpdir(), 'lumora-bench-'));
const out = (app: string, platform: string) => join(folder, `${app}-${platform}`);
/**
 * This app, and two small apps to compare it with: `bare` has the same navigation and five fixed cards,
 * `empty` shows only a text.
 */
const apps = { app: '.', bare: 'bench/bare', empty: 'bench/empty' } as const;

async function sizes(platform: 'web' | 'android') {
  // Moves the debug information from the bundle to a source map, as in a release. Otherwise it would count.
  const options = platform === 'android' ? ['--source-maps'] : [];
  const [app = 0, bare = 0, empty = 0] = await Promise.all(
    Object.entries(apps).map(async ([name, path]) => {
      await bundle(path, platform, out(name, platform), ...options);
      return bundleSize(out(name, platform), platform);
    }),
  );
  return { app, bare, empty };
}

const row = (metric: string, value: number, reference: number, unit: string) => ({
  metric,
  value: `${Math.round(value)} ${unit}`,
  reference: `${Math.round(reference)} ${unit}`,
  ratio: (value / reference).toFixed(2),
});

async function main() {
  console.log('Bundling …');
  const web = await sizes('web');
  const android = await sizes('android');

  // Without bytecode, because the engine in this process runs source code.
  const sourceBundles = [out('app', 'phone'), out('bare', 'phone')];
  await bundle(apps.app, 'android', out('app', 'phone'), '--no-bytecode');
  await bundle(apps.bare, 'android', out('bare', 'phone'), '--no-bytecode');

  console.log('Measuring …');
  const [simulator, browser, ...sites] = await Promise.all([
    startSimulator({ port: 0 }),
    chromium.launch({ executablePath }),
    ...Object.keys(apps).map((name) => serveApp(out(name, 'web'))),
  ]);
  const [app = '', bare = '', empty = ''] = sites.map(({ url }) => url);
  const newPhone = (storageState?: PreparedHome['storageState']) =>
    browser.newContext({ viewport: { width: 375, height: 812 }, storageState });
  const getWorldUrl = (world: string) =>
    `${app}/?world=${world}&simulator=${encodeURIComponent(simulator.origin)}`;

  const home = async (count: number) => {
    const world = simulator.worlds.get(`home-${count}`);
    const url = getWorldUrl(world.id);
    const { text, storageState } = await prepareHome({
      world,
      phone: await newPhone(),
      url,
      count,
    });
    return { url, text, newPhone: () => newPhone(storageState) };
  };
  const starts = await measurePageStarts({
    first: { url: getWorldUrl('new'), text: 'Agree', newPhone: () => newPhone() },
    five: await home(5),
    fiveHundred: await home(500),
    bare: { url: bare, text: firstDevicePrefix, newPhone: () => newPhone() },
    empty: { url: empty, text: 'first screen', newPhone: () => newPhone() },
  });
  const { first, five, fiveHundred } = starts;
  const phone = await measurePhoneStarts(
    simulator.worlds.get('phone'),
    simulator.origin,
    sourceBundles,
  );

  console.table([
    row('browser bundle : an empty app', web.app, web.empty, 'kB'),
    row('Android bundle : an empty app', android.app, android.empty, 'kB'),
    row('first screen : an empty app', first.time, starts.empty.time, 'ms'),
    row('home with 5 devices : a bare app', five.time, starts.bare.time, 'ms'),
    row('home with 5 devices : an empty app', five.time, starts.empty.time, 'ms'),
    row('home with 500 devices : with 5', fiveHundred.time, five.time, 'ms'),
    row(
      'modules run until the home with 5 devices : a bare app',
      five.modules,
      starts.bare.modules,
      '',
    ),
    row('script until the cards on a phone : a bare app', phone.app.time, phone.bare.time, 'ms'),
    row(
      'modules run until the cards on a phone : a bare app',
      phone.app.modules,
      phone.bare.modules,
      '',
    ),
  ]);

  await Promise.all([browser.close(), simulator.close()]);
  for (const { server } of sites) {
    server.close();
  }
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
