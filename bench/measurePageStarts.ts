import type { BrowserContext } from 'playwright-core';
import { type Measurement, measureInterleaved } from './measureInterleaved';

export interface MeasuredApp {
  readonly url: string;
  /** The app has started when a text that begins with this is visible. */
  readonly text: string;
  /** Opens a browser context with the screen size of a phone. */
  readonly newPhone: () => Promise<BrowserContext>;
}

const RUNS = 13;
const DONE_MARKER = 'At rest: ';

/**
 * Returns a script that reports when the text stopped moving, and how many modules had run by then. The
 * bundle defines each module with the global function `__d`.
 * The script is a string, because tsx, which runs this program, would add calls to functions that don't exist
 * in the page.
 */
const measuringScript = (text: string) => `(function () {
  let define;
  let modules = 0;
  Object.defineProperty(window, '__d', {
    configurable: true,
    get: () => define,
    set(original) {
      define = (run, ...others) =>
        original(function (...given) { modules += 1; return run.apply(this, given); }, ...others);
    },
  });
  let modulesThen = 0;
  let place = '';
  let since = 0;
  (function look() {
    const shown = [...document.querySelectorAll('body *')].find(
      (one) => one.childElementCount === 0 && one.textContent.startsWith(${JSON.stringify(text)}),
    );
    const now = shown ? JSON.stringify(shown.getBoundingClientRect()) : '';
    if (now !== place) {
      place = now;
      since = performance.now();
      modulesThen = modules;
    }
    if (place && performance.now() - since > 400) {
      console.debug(${JSON.stringify(DONE_MARKER)} + JSON.stringify({ time: since, modules: modulesThen }));
    } else {
      requestAnimationFrame(look);
    }
  })();
})()`;

async function measure({ url, text, newPhone }: MeasuredApp): Promise<Measurement> {
  const phone = await newPhone();
  const page = await phone.newPage();
  await page.addInitScript(measuringScript(text));
  // The page reports the result itself, because polling with Playwright would slow it down.
  const result = page.waitForEvent('console', (message) => message.text().startsWith(DONE_MARKER));
  await page.goto(url, { waitUntil: 'commit' });
  const measurement: Measurement = JSON.parse((await result).text().slice(DONE_MARKER.length));
  await phone.close();
  return measurement;
}

/** Measures the time from opening each page until its layout is stable. */
export function measurePageStarts<Name extends string>(
  apps: Readonly<Record<Name, MeasuredApp>>,
): Promise<Record<Name, Measurement>> {
  const entries = Object.entries<MeasuredApp>(apps).map(([name, app]) => [
    name,
    () => measure(app),
  ]);
  return measureInterleaved(RUNS, Object.fromEntries(entries));
}
