const journeyConfig = require('../jest.config.js');

/** Runs the Android and iOS bundles in a bare JavaScript engine with mocks of the native modules. */
module.exports = {
  ...journeyConfig,
  rootDir: '../..',
  roots: ['<rootDir>/e2e/phone'],
  testMatch: ['**/*.phone.ts'],
  globalSetup: '<rootDir>/e2e/phone/support/builtPhones.ts',
  globalTeardown: '<rootDir>/e2e/phone/support/removeBuiltPhones.ts',
};
