import type { Server } from 'node:http';
import { android, ios } from '@simulator/phone/phoneModels';
import { type Simulator, startSimulator } from '@simulator/server';
import type { PaceName } from '@simulator/world/Pace';
import type { World } from '@simulator/world/World';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { builtApp } from './builtApp';
import { serveApp } from './serveApp';

const phoneScreen = { width: 375, height: 812 };

export interface Journey {
  /** The phone's screen. */
  readonly page: Page;
  /** A new one for each journey. */
  readonly world: World;
  /** The address of the page that shows a person this world, with the app in it. */
  readonly worldPage: string;
  /** Opens the app on this phone, which may have kept some of its settings from before. */
  startApp(kept?: Readonly<Record<string, string>>): Promise<void>;
  /** Ends the app and starts it again, on the same phone with what it has stored. */
  restartApp(): Promise<void>;
}

/**
 * For the top of a file of journeys: the real app in a real browser, on the phone of a fresh world. Each
 * begins by starting the app; most do so with `startSignedIn`. A journey fails when the app reports an
 * error or MobX warns. The world answers at this pace, or all journeys' at the one that PACE names. The phone
 * runs Android, unless PHONE says "ios" or the journey chooses another.
 */
export function journeys({ pace = 'atOnce' }: { pace?: PaceName } = {}): Journey {
  let simulator: Simulator;
  let site: { url: string; server: Server };
  let browser: Browser;
  let context: BrowserContext;
  let page: Page;
  let world: World;
  let count = 0;
  let complaints: string[] = [];

  const openPage = async () => {
    page = await context.newPage();
    page.on('pageerror', (error) => complaints.push(error.message));
    page.on('console', (line) => {
      // The browser tells every request that a phone without a network has tried, now and then only
      // when it has one again.
      if (line.text() === 'Failed to load resource: net::ERR_EMPTY_RESPONSE') {
        return;
      }
      // Before a phone sends a picture, it looks whether a lock has done so.
      if (line.location().url.includes('/visits/') && line.text().includes('404')) {
        return;
      }
      if (!world.phone.online && line.text().startsWith('Failed to load resource')) {
        return;
      }
      if (line.type() === 'error' || line.text().includes('[MobX]')) {
        complaints.push(line.text());
      }
    });
  };

  const startApp: Journey['startApp'] = async (kept) => {
    const url = new URL(site.url);
    if (kept) {
      // A small file of the same site, to which the settings belong.
      await page.goto(new URL('metadata.json', url).href);
      await page.evaluate((settings) => Object.assign(localStorage, settings), kept);
    }
    url.searchParams.set('world', world.id);
    url.searchParams.set('simulator', simulator.origin);
    await page.goto(url.href);
  };

  beforeAll(async () => {
    site = await serveApp(builtApp());
    [simulator, browser] = await Promise.all([
      startSimulator({ port: 0, app: site.url, pace: (process.env.PACE as PaceName) || pace }),
      chromium.launch({ executablePath: process.env.CHROMIUM }),
    ]);
  });

  beforeEach(async () => {
    count += 1;
    complaints = [];
    world = simulator.worlds.get(`journey-${count}`);
    world.phone.facts = process.env.PHONE === 'ios' ? ios : android;
    context = await browser.newContext({ viewport: phoneScreen, reducedMotion: 'reduce' });
    context.setDefaultTimeout(30_000);
    await openPage();
  });

  afterEach(async () => {
    await context.close();
    world.end();
    expect(complaints).toEqual([]);
  });

  afterAll(async () => {
    await browser.close();
    await simulator.close();
    site.server.close();
  });

  return {
    get page() {
      return page;
    },
    get world() {
      return world;
    },
    get worldPage() {
      return `${simulator.origin}/?world=${world.id}`;
    },
    startApp,
    restartApp: async () => {
      await page.close();
      await openPage();
      await startApp();
    },
  };
}
