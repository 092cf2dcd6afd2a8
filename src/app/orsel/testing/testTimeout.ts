/**
 * How long a test waits for a result. Longer in CI, where all tests run at once.
 * Must exceed 5 seconds, because the app retries for this time if there is no network.
 */
export const TEST_TIMEOUT_MS = process.env.CI ? 30_000 : 10_000;
