const { getDefaultConfig } = require('expo/metro-config');
const { withGallery } = require('./gallery/page');

const config = getDefaultConfig(__dirname);

// The browser's database engine is a WebAssembly file.
config.resolver.assetExts.push('wasm');
config.server.enhanceMiddleware = withGallery;

module.exports = config;
