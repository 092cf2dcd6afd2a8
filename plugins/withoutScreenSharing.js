const { withAppBuildGradle } = require('expo/config-plugins');
const { replaceOnce } = require('./replaceOnce');

/**
 * Removes screen sharing from the package for video calls. The app doesn't use it, but Google Play requires a
 * video that demonstrates it from every app that contains it.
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
