// Babel must transform these packages: they contain only ES modules or React Native source code.
const transformedPackages = [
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
  // The first run is slow, because it also compiles the code.
  testTimeout: 120_000,
  restoreMocks: true,
  setupFiles: ['<rootDir>/src/platform/simulated/jestSetup.ts'],
  transformIgnorePatterns: [`/node_modules/(?!(${transformedPackages.join('|')})/)`],
  // The preset's own mapping has no effect, because an earlier pattern matches first.
  moduleNameMapper: { '^react-native$': 'react-native-web' },
};
