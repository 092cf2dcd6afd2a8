import { TEST_TIMEOUT_MS } from './testTimeout';

/** The real function, saved before a test installs fake timers. */
const realNow = performance.now.bind(performance);

/** After a timeout, the error shows the source code of the condition. */
export async function waitUntil(condition: () => boolean): Promise<void> {
  const start = realNow();
  while (!condition()) {
    if (realNow() - start > TEST_TIMEOUT_MS) {
      throw new Error(`The condition didn't become true: ${condition}`);
    }
    await new Promise(setImmediate);
  }
}
