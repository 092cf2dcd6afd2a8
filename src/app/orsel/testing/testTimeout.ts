/**
 * How long a test waits for a result. Longer in CI, where all tests run at once. Must exceed 5 seconds:
 * without a network, the app retries a request for 5 seconds before it shows the failure.
 */
export const TEST_TIMEOUT_MS = process.env.CI ? 30_000 : 10_000;
