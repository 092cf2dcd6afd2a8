const { withAppBuildGradle } = require('expo/config-plugins');
const { replaceOnce } = require('./replaceOnce');

/**
 * Removes screen sharing from the package for video calls. The app doesn't use it, but Google Play requires a
 * demonstration video from every app with this feature.
 */
module.exports = (config) =>
  withAppBuildGradle(config, (mod) => {
    const start = '\ndependencies {\n';
    const exclusion = `
configurations.configureEach {
    exclude group: 'io.agora.rtc', module: 'full-screen-sharing'
}
`;
    return replaceOnce(mod, [start, exclusion + start]);
  });
