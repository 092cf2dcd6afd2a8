const { copyFileSync, existsSync, mkdirSync } = require('node:fs');
const { join } = require('node:path');
const {
  IOSConfig,
  WarningAggregator,
  withDangerousMod,
  withPlugins,
  withSettingsGradle,
  withXcodeProject,
} = require('expo/config-plugins');

const certificate = join(__dirname, 'root.cer');

function copyCertificate(folder) {
  mkdirSync(folder, { recursive: true });
  copyFileSync(certificate, join(folder, 'root.cer'));
}

/** Gradle looks for the file from the library's own folder, "android" in its package. */
const withBuildFile = (config) =>
  withSettingsGradle(config, (mod) => {
    mod.modResults.contents += `
project(':react-native-ssl-pinning').buildFileName = '../../../plugins/pinnedHttps/build.gradle'
`;
    return mod;
  });

const withAndroidCertificate = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      if (existsSync(certificate)) {
        copyCertificate(join(mod.modRequest.platformProjectRoot, 'app/src/main/assets'));
      } else {
        WarningAggregator.addWarningAndroid('root.cer', 'The app reaches no back end without it.');
      }
      return mod;
    },
  ]);

const withIosCertificate = (config) =>
  withXcodeProject(config, (mod) => {
    const { platformProjectRoot, projectName } = mod.modRequest;
    if (existsSync(certificate)) {
      copyCertificate(join(platformProjectRoot, projectName));
      IOSConfig.XcodeUtils.addResourceFileToGroup({
        filepath: `${projectName}/root.cer`,
        groupName: projectName,
        project: mod.modResults,
        isBuildFile: true,
      });
    } else {
      WarningAggregator.addWarningIOS('root.cer', 'The app reaches no back end without it.');
    }
    return mod;
  });

/** Gives the pinned HTTPS client what it needs: the certificate and, on Android, a build file. */
module.exports = (config) =>
  withPlugins(config, [withBuildFile, withAndroidCertificate, withIosCertificate]);
