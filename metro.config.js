const { getDefaultConfig } = require('expo/metro-config');
const { withGallery } = require('./gallery/page');

// Phone builds create their bundle with `export:embed`. `phoneSettings` throws if the settings aren't ready
// for a release.
if (process.argv.includes('export:embed')) {
  require('./plugins/phoneSettings').phoneSettings();
}

const config = getDefaultConfig(__dirname);

// The end-to-end tests run in the simulated world, so they must not use the publisher's settings.
if (process.env.LUMORA_SETTINGS === 'development') {
  config.resolver.blockList = [config.resolver.blockList ?? [], /settings\.native\.ts$/].flat();
}

// This variable is compiled into the `expo` package, so a change must invalidate the cache.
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
