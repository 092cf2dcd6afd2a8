import type { BrowserContext } from 'playwright-core';

const RUNS = 9;

/** Notes on the page when it first shows the text. (Text, because tsx adds helpers to functions.) */
const watchFor = (text: string) => `(function look() {
  if (document.body?.textContent.includes(${JSON.stringify(text)})) {
    document.documentElement.dataset.shownAfter = performance.now();
  } else {
    requestAnimationFrame(look);
  }
})()`;

/** Milliseconds from opening the page until it shows a text; the middle of several runs. */
export async function timeTo(
  text: string,
  address: string,
  newPhone: () => Promise<BrowserContext>,
): Promise<number> {
  const times: number[] = [];
  for (let run = 0; run < RUNS; run += 1) {
    const phone = await newPhone();
    const page = await phone.newPage();
    await page.addInitScript(watchFor(text));
    await page.goto(address);
    await page.waitForSelector('[data-shown-after]', { state: 'attached' });
    times.push(Number(await page.getAttribute('html', 'data-shown-after')));
    await page.close();
  }
  return times.sort((one, other) => one - other)[Math.floor(RUNS / 2)] ?? Number.NaN;
}
