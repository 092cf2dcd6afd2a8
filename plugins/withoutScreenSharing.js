const { withAppBuildGradle } = require('expo/config-plugins');
const { edit } = require('./edit');

/**
 * The package for video calls can show the phone's screen to the others as well. The app never does, and
 * Google Play wants a film of such a use from every app that could.
 */
module.exports = (config) =>
  withAppBuildGradle(config, (mod) => {
    const start = '\ndependencies {\n';
    const exclusion = `
configurations.configureEach {
    exclude group: 'io.agora.rtc', module: 'full-screen-sharing'
}
`;
    return edit(mod, [start, exclusion + start]);
  });
