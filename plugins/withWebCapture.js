const { readFileSync, writeFileSync } = require('node:fs');
const { dirname, join, relative } = require('node:path');
const { withAppBuildGradle, withDangerousMod, withPlugins } = require('expo/config-plugins');
const { replaceOnce } = require('./replaceOnce');
const { phoneSettings } = require('./phoneSettings');

const clientPath = 'android/src/main/java/com/reactnativecommunity/webview/RNCWebChromeClient.java';
const methodStart = 'public void onPermissionRequest(final PermissionRequest request) {\n';
/** First line of the rule that denies the camera and the microphone to pages of other servers. */
const marker = "// Only for the platform's own pages.";
/** Matches the rules of earlier runs, whatever comment and host they contain. */
const oldRulesPattern =
  /^( {8}\/\/.*\n {8}if \(!request\.getOrigin\(\).*\n {10}request\.deny\(\);\n {10}return;\n {8}\}\n)+/;

function findClientFile({ modRequest: { projectRoot } }) {
  const options = { paths: [projectRoot] };
  return join(dirname(require.resolve('react-native-webview/package.json', options)), clientPath);
}

/** Adds the rule to the source code of the web view package. */
const withRule = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const file = findClientFile(mod);
      const code = readFileSync(file, 'utf8');
      if (!code.includes(methodStart)) {
        throw new Error('The web view package requests permissions in a different way now');
      }
      const { origin } = new URL(phoneSettings().platformUrl);
      const [before, after] = code.split(methodStart);
      const newRule = `        ${marker}
        if (!request.getOrigin().toString().replaceAll("/$", "").equals(${JSON.stringify(origin)})) {
          request.deny();
          return;
        }
`;
      writeFileSync(file, before + methodStart + newRule + after.replace(oldRulesPattern, ''));
      return mod;
    },
  ]);

/** Stops the build if the rule is missing: reinstalling the packages removes it. */
const withCheck = (config) =>
  withAppBuildGradle(config, (mod) => {
    const clientFile = relative(mod.modRequest.projectRoot, findClientFile(mod));
    const start = 'def projectRoot = rootDir.getAbsoluteFile().getParentFile().getAbsolutePath()\n';
    const check = `
if (!file("$projectRoot/${clientFile}").text.contains("${marker}")) {
    throw new GradleException("The packages were installed anew: run 'npx expo prebuild' again.")
}
`;
    return replaceOnce(mod, [start, start + check]);
  });

/**
 * Allows only the platform's own pages to use the camera and the microphone. Android's web view would grant
 * every page the permissions of the app, even a payment page. iOS asks the user instead.
 */
module.exports = (config) => withPlugins(config, [withRule, withCheck]);
