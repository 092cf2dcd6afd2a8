const { getDefaultConfig } = require('expo/metro-config');
const { withGallery } = require('./gallery/page');

// The builds of both phones bundle with this command.
if (process.argv.includes('export:embed')) {
  require('./plugins/phoneSettings').phoneSettings();
}

const config = getDefaultConfig(__dirname);

// The tests run with the simulated world, for which the publisher's own settings are of no use.
if (process.env.LUMORA_SETTINGS === 'development') {
  config.resolver.blockList = [config.resolver.blockList ?? [], /settings\.native\.ts$/].flat();
}

// It is built into a package (.env), of which the bundler's cache knows nothing.
config.cacheVersion = `fetch ${process.env.EXPO_PUBLIC_USE_RN_FETCH}`;

// The browser's database engine is a WebAssembly file.
config.resolver.assetExts.push('wasm');
config.server.enhanceMiddleware = withGallery;

// A module loads when something of it is first used, so the first screen waits for no other. The bundler's
// own way to write imports, which Expo switches on, would cost a phone a seventh of the time until the cards.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});

module.exports = config;
