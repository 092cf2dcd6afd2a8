/**
 * How long a test waits for a result. Must exceed 5 seconds: without a network, the app retries requests for
 * that long.
 */
export const TEST_TIMEOUT_MS = process.env.CI ? 30_000 : 10_000;
