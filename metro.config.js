const { getDefaultConfig } = require('expo/metro-config');
const { withGallery } = require('./gallery/page');

// Android and iOS builds use this command. Checks the settings before bundling.
if (process.argv.includes('export:embed')) {
  require('./plugins/phoneSettings').phoneSettings();
}

const config = getDefaultConfig(__dirname);

// The end-to-end tests use the simulated world, which needs the development settings.
if (process.env.LUMORA_SETTINGS === 'development') {
  config.resolver.blockList = [config.resolver.blockList ?? [], /settings\.native\.ts$/].flat();
}

// Part of the cache key, because the bundler inserts this variable from .env into a package.
config.cacheVersion = `fetch ${process.env.EXPO_PUBLIC_USE_RN_FETCH}`;

// The database engine for browsers is a WebAssembly file.
config.resolver.assetExts.push('wasm');
config.server.enhanceMiddleware = withGallery;

// Runs each module on first use, so that the first screen appears sooner. Expo's default,
// `experimentalImportSupport`, makes the start on a phone about 15% slower.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});

module.exports = config;
