const { readFileSync, writeFileSync } = require('node:fs');
const { dirname, join, relative } = require('node:path');
const { withAppBuildGradle, withDangerousMod, withPlugins } = require('expo/config-plugins');
const { edit } = require('./edit');
const { phoneSettings } = require('./phoneSettings');

const place = 'android/src/main/java/com/reactnativecommunity/webview/RNCWebChromeClient.java';
const head = 'public void onPermissionRequest(final PermissionRequest request) {\n';
const mark = '// Of the platform alone.';
const rule = new RegExp(
  `( {8}${mark}\\n.*\\n {10}request\\.deny\\(\\);\\n {10}return;\\n {8}\\}\\n)?`,
);

function fileIn({ modRequest: { projectRoot } }) {
  const options = { paths: [projectRoot] };
  return join(dirname(require.resolve('react-native-webview/package.json', options)), place);
}

const withRule = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const file = fileIn(mod);
      const code = readFileSync(file, 'utf8');
      if (!code.includes(head)) {
        throw new Error('The web view asks for permissions in another way now');
      }
      const { origin } = new URL(phoneSettings().platformUrl);
      const [before, after] = code.split(head);
      const denial = `        ${mark}
        if (!request.getOrigin().toString().replaceAll("/$", "").equals(${JSON.stringify(origin)})) {
          request.deny();
          return;
        }
`;
      writeFileSync(file, before + head + denial + after.replace(rule, ''));
      return mod;
    },
  ]);

/** Installing the packages anew takes the rule away, and nobody would notice. */
const withCheck = (config) =>
  withAppBuildGradle(config, (mod) => {
    const library = relative(mod.modRequest.projectRoot, fileIn(mod));
    const start = 'def projectRoot = rootDir.getAbsoluteFile().getParentFile().getAbsolutePath()\n';
    const check = `
if (!file("$projectRoot/${library}").text.contains("${mark}")) {
    throw new GradleException("The packages were installed anew: run 'npx expo prebuild' again.")
}
`;
    return edit(mod, [start, start + check]);
  });

/**
 * Android's web view hands every page what the app itself may use. Camera and microphone are for the
 * platform's own pages: one that a payment leads to gets neither. iPhones ask the user,
 * but for a call with a door.
 */
module.exports = (config) => withPlugins(config, [withRule, withCheck]);
