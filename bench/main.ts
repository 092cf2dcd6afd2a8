import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startSimulator } from '@simulator/server';
import { type BrowserContextOptions, chromium } from 'playwright-core';
import { bundle } from '../e2e/support/bundle';
import { serveApp } from '../e2e/support/serveApp';
import { findChromium } from '../scripts/lib/chromium.cjs';
import { bundleSize } from './bundleSize';
import { measurePageStarts } from './measurePageStarts';
import { measurePhoneStarts } from './measurePhoneStarts';
import { prepareHome } from './prepareHome';
import { firstDevicePrefix } from './seedDevices';

// Exits now, and not after bundling, if Chromium is missing.
const executablePath = findChromium();
const folder = mkdtempSync(join(tmpdir(), 'lumora-bench-'));
const outputFolder = (app: string, platform: string) => join(folder, `${app}-${platform}`);
/**
 * This app, and two small apps to compare it with: `bare` has the same navigation and five fixed cards,
 * `empty` shows only a text.
 */
const apps = { app: '.', bare: 'bench/bare', empty: 'bench/empty' } as const;

async function measureBundles(platform: 'web' | 'android') {
  // As in a release, moves the debug information from the bundle to a source map.
  const options = platform === 'android' ? ['--source-maps'] : [];
  const [app = 0, bare = 0, empty = 0] = await Promise.all(
    Object.entries(apps).map(async ([name, path]) => {
      await bundle(path, platform, outputFolder(name, platform), ...options);
      return bundleSize(outputFolder(name, platform), platform);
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
  const web = await measureBundles('web');
  const android = await measureBundles('android');

  // `measurePhoneStarts` runs these bundles in Node, which can't read the bytecode of the phone's engine.
  const sourceBundles = [outputFolder('app', 'phone'), outputFolder('bare', 'phone')];
  await bundle(apps.app, 'android', outputFolder('app', 'phone'), '--no-bytecode');
  await bundle(apps.bare, 'android', outputFolder('bare', 'phone'), '--no-bytecode');

  console.log('Measuring …');
  const [simulator, browser, ...sites] = await Promise.all([
    startSimulator({ port: 0 }),
    chromium.launch({ executablePath }),
    ...Object.keys(apps).map((name) => serveApp(outputFolder(name, 'web'))),
  ]);
  const [appUrl = '', bareUrl = '', emptyUrl = ''] = sites.map(({ url }) => url);
  const newPhone = (options?: BrowserContextOptions) =>
    browser.newContext({ viewport: { width: 375, height: 812 }, ...options });
  const getWorldUrl = (world: string) =>
    `${appUrl}/?world=${world}&simulator=${encodeURIComponent(simulator.origin)}`;

  const prepareHomeStart = async (count: number) => {
    const world = simulator.worlds.get(`home-${count}`);
    const url = getWorldUrl(world.id);
    const { text, storageState } = await prepareHome({
      world,
      // Without animations, so that no press misses a moving button.
      phone: await newPhone({ reducedMotion: 'reduce' }),
      url,
      count,
    });
    return { url, text, newPhone: () => newPhone({ storageState }) };
  };
  const pageStarts = await measurePageStarts({
    first: { url: getWorldUrl('new'), text: 'Agree', newPhone: () => newPhone() },
    five: await prepareHomeStart(5),
    fiveHundred: await prepareHomeStart(500),
    bare: { url: bareUrl, text: firstDevicePrefix, newPhone: () => newPhone() },
    empty: { url: emptyUrl, text: 'first screen', newPhone: () => newPhone() },
  });
  const { first, five, fiveHundred } = pageStarts;
  const phoneStarts = await measurePhoneStarts(
    simulator.worlds.get('phone'),
    simulator.origin,
    sourceBundles,
  );

  console.table([
    row('browser bundle : an empty app', web.app, web.empty, 'kB'),
    row('Android bundle : an empty app', android.app, android.empty, 'kB'),
    row('first screen : an empty app', first.time, pageStarts.empty.time, 'ms'),
    row('home with 5 devices : a bare app', five.time, pageStarts.bare.time, 'ms'),
    row('home with 5 devices : an empty app', five.time, pageStarts.empty.time, 'ms'),
    row('home with 500 devices : with 5', fiveHundred.time, five.time, 'ms'),
    row(
      'modules run until the home with 5 devices : a bare app',
      five.modules,
      pageStarts.bare.modules,
      '',
    ),
    row(
      'script until the cards on a phone : a bare app',
      phoneStarts.app.time,
      phoneStarts.bare.time,
      'ms',
    ),
    row(
      'modules run until the cards on a phone : a bare app',
      phoneStarts.app.modules,
      phoneStarts.bare.modules,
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
