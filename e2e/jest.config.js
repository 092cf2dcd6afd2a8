const unitTestConfig = require('../jest.config.js');

module.exports = {
  ...unitTestConfig,
  rootDir: '..',
  roots: ['<rootDir>/e2e'],
  testMatch: ['**/*.journey.ts'],
  testEnvironment: '<rootDir>/e2e/support/environment.cjs',
  globalSetup: '<rootDir>/e2e/support/builtApp.ts',
  globalTeardown: '<rootDir>/e2e/support/removeBuiltApp.ts',
  setupFilesAfterEnv: ['<rootDir>/e2e/support/retryFailedTests.ts'],
  testTimeout: 240_000,
};
