/**
 * Milliseconds for what a test waits for: as long as a busy machine may take where all tests run at once.
 * Whoever runs a few of them soon sees that something doesn't come. The app itself tries for 5 seconds where
 * there is no network.
 */
export const TEST_TIMEOUT_MS = process.env.CI ? 30_000 : 10_000;
