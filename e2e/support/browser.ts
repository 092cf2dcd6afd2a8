import { type Browser, chromium } from 'playwright-core';

const SWITCH = '--disable-features=';
/** Pages of the browser's own address bar. Nobody sees them, and each new window loads them anew. */
const unseen = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'];

/** Finds out once for all windows what Playwright switches off: a second list would undo the first. */
export async function prepareBrowser(executablePath: string): Promise<void> {
  const server = await chromium.launchServer({ executablePath });
  const usual = server.process().spawnargs.find((text) => text.startsWith(SWITCH)) ?? SWITCH;
  await server.close();
  process.env.CHROMIUM = executablePath;
  process.env.CHROMIUM_SWITCH = [usual, ...unseen].join();
}

export const launchBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: process.env.CHROMIUM,
    args: [process.env.CHROMIUM_SWITCH ?? ''],
  });
