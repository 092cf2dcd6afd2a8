const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

/** The bundler's settings for one of the apps beside ours, which has the packages of the project. */
module.exports = (folder) => {
  const root = path.join(__dirname, '..');
  const config = getDefaultConfig(folder);
  config.watchFolders = [root];
  config.resolver.nodeModulesPaths = [path.join(root, 'node_modules')];
  return config;
};
