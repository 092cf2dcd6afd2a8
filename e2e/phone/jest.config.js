const journeys = require('../jest.config.js');

/** The bundles of both phones, each in a bare engine beside what a phone gives an app. */
module.exports = {
  ...journeys,
  rootDir: '../..',
  roots: ['<rootDir>/e2e/phone'],
  testMatch: ['**/*.phone.ts'],
  globalSetup: '<rootDir>/e2e/phone/support/builtPhones.ts',
  globalTeardown: '<rootDir>/e2e/phone/support/removeBuiltPhones.ts',
};
