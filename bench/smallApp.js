const path = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

/**
 * Returns the bundler configuration of the small apps `bare` and `empty`, which use the packages of this
 * project.
 */
module.exports = (folder) => {
  const root = path.join(__dirname, '..');
  const config = getDefaultConfig(folder);
  config.watchFolders = [root];
  config.resolver.nodeModulesPaths = [path.join(root, 'node_modules')];
  return config;
};
