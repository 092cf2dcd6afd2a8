// Packages that ship ES modules only, or React Native sources, go through Babel.
const transformed = [
  '(jest-)?react-native.*',
  '@react-native.*',
  '@react-navigation/.*',
  'expo.*',
  '@expo.*',
  '@noble/.*',
  '@peculiar/.*',
  'asn1js',
  'pvutils',
  'aedes.*',
];

module.exports = {
  preset: 'jest-expo/web',
  testEnvironment: 'node',
  roots: ['<rootDir>/src', '<rootDir>/simulator'],
  testMatch: ['**/*.test.ts', '**/*.test.tsx'],
  // Tests wait for events; the first run of all still has to compile while they do.
  testTimeout: 120_000,
  restoreMocks: true,
  // A WebSocket for the simulated phone, and an ordinary phone for tests that enter no world.
  setupFiles: ['<rootDir>/src/platform/simulated/jestSetup.ts'],
  transformIgnorePatterns: [`/node_modules/(?!(${transformed.join('|')})/)`],
  // The preset's own entry for react-native would win otherwise.
  moduleNameMapper: { '^react-native$': 'react-native-web' },
};
