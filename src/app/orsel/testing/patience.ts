/**
 * Milliseconds for what a test waits for: as long as a busy machine may take where all tests run at once.
 * Whoever runs a few of them sees at once that something doesn't come.
 */
export const PATIENCE = process.env.CI ? 30_000 : 5000;
