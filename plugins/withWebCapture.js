const { readFileSync, writeFileSync } = require('node:fs');
const { dirname, join } = require('node:path');
const { withDangerousMod } = require('expo/config-plugins');
const { phoneSettings } = require('./phoneSettings');

const place = 'android/src/main/java/com/reactnativecommunity/webview/RNCWebChromeClient.java';
const head = 'public void onPermissionRequest(final PermissionRequest request) {\n';
const rule =
  /( {8}\/\/ Of the platform alone\.\n.*\n {10}request\.deny\(\);\n {10}return;\n {8}\}\n)?/;

/**
 * Android's web view hands every page what the app itself may use. Camera and microphone are for the
 * platform's own pages: one that a payment leads to gets neither. iPhones ask the user.
 */
module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (mod) => {
      const { projectRoot } = mod.modRequest;
      const options = { paths: [projectRoot] };
      const library = dirname(require.resolve('react-native-webview/package.json', options));
      const file = join(library, place);
      const code = readFileSync(file, 'utf8');
      if (!code.includes(head)) {
        throw new Error('The web view asks for permissions in another way now');
      }
      const { origin } = new URL(phoneSettings().platformUrl);
      const [before, after] = code.split(head);
      const denial = `        // Of the platform alone.
        if (!request.getOrigin().toString().replaceAll("/$", "").equals(${JSON.stringify(origin)})) {
          request.deny();
          return;
        }
`;
      writeFileSync(file, before + head + denial + after.replace(rule, ''));
      return mod;
    },
  ]);
