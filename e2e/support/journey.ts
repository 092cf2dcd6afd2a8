import type { Server } from 'node:http';
import { android, ios } from '@simulator/phone/phoneModels';
import { type Simulator, startSimulator } from '@simulator/server';
import type { PaceName } from '@simulator/world/Pace';
import type { World } from '@simulator/world/World';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { builtAppFolder } from './builtApp';
import { serveApp } from './serveApp';

const phoneScreen = { width: 375, height: 812 };

export interface Journey {
  readonly page: Page;
  readonly world: World;
  readonly simulatorUrl: string;
  /** Opens the app, after writing `storedSettings` to `localStorage`. */
  startApp(storedSettings?: Readonly<Record<string, string>>): Promise<void>;
  /** Reopens the app on the same phone, with its stored data. Afterwards, `page` is a new page. */
  restartApp(): Promise<void>;
}

/**
 * Call this at the top of a test file. It starts a browser and the simulator. Each test gets a new phone and
 * world, and fails if the app logs an error or a MobX warning.
 */
export function setUpJourney({ pace = 'atOnce' }: { pace?: PaceName } = {}): Journey {
  let simulator: Simulator;
  let servedApp: { url: string; server: Server };
  let browser: Browser;
  let context: BrowserContext;
  let page: Page;
  let world: World;
  let worldCount = 0;
  let errors: string[] = [];

  const openPage = async () => {
    page = await context.newPage();
    // For screenshots of failed tests (environment.cjs).
    Object.assign(globalThis, { page });
    page.on('pageerror', (error) => errors.push(error.message));
    page.on('console', (message) => {
      // A request that failed while the phone was offline. The browser may log it when the phone is online
      // again.
      if (message.text() === 'Failed to load resource: net::ERR_EMPTY_RESPONSE') {
        return;
      }
      // The app checks whether the lock has already uploaded a visitor's picture. If not, the request fails.
      if (message.location().url.includes('/visits/') && message.text().includes('404')) {
        return;
      }
      if (!world.phone.online && message.text().startsWith('Failed to load resource')) {
        return;
      }
      if (message.type() === 'error' || message.text().includes('[MobX]')) {
        errors.push(message.text());
      }
    });
  };

  const startApp: Journey['startApp'] = async (storedSettings) => {
    const url = new URL(servedApp.url);
    if (storedSettings) {
      // `localStorage` is only available on a page of the same origin, so this opens a small file first.
      await page.goto(new URL('metadata.json', url).href);
      await page.evaluate((settings) => Object.assign(localStorage, settings), storedSettings);
    }
    url.searchParams.set('world', world.id);
    url.searchParams.set('simulator', simulator.origin);
    await page.goto(url.href);
  };

  beforeAll(async () => {
    servedApp = await serveApp(builtAppFolder());
    [simulator, browser] = await Promise.all([
      startSimulator({ port: 0, app: servedApp.url, pace: (process.env.PACE as PaceName) || pace }),
      chromium.launch({ executablePath: process.env.CHROMIUM }),
    ]);
  });

  beforeEach(async () => {
    worldCount += 1;
    errors = [];
    world = simulator.worlds.get(`journey-${worldCount}`);
    world.phone.properties = process.env.PHONE === 'ios' ? ios : android;
    context = await browser.newContext({ viewport: phoneScreen, reducedMotion: 'reduce' });
    context.setDefaultTimeout(30_000);
    await openPage();
  });

  afterEach(async () => {
    await context.close();
    world.end();
    expect(errors).toEqual([]);
  });

  afterAll(async () => {
    await browser.close();
    await simulator.close();
    servedApp.server.close();
  });

  return {
    get page() {
      return page;
    },
    get world() {
      return world;
    },
    get simulatorUrl() {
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
