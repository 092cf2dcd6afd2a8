import { TEST_TIMEOUT_MS } from './testTimeout';

/** Taken before a test has time stand still. */
const now = performance.now.bind(performance);

/**
 * Waits for what an open store, its controllers and the simulated world bring about together. When it
 * doesn't come about, the test fails with the condition's own text.
 */
export async function waitUntil(isSo: () => boolean): Promise<void> {
  const start = now();
  while (!isSo()) {
    if (now() - start > TEST_TIMEOUT_MS) {
      throw new Error(`This has not come about: ${isSo}`);
    }
    await new Promise(setImmediate);
  }
}
