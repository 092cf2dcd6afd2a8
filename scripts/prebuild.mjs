// Generates the native projects in a temporary folder, to check that the plugins still fit Expo's template.
// Uses made-up settings and any root certificate instead of the publisher's files.
import { execFileSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { rootCertificates } from 'node:tls';
import { require as requireTs } from 'tsx/cjs/api';
import { expoEnvironment } from './lib/expoEnvironment.cjs';
import { root } from './lib/paths.mjs';

const settingsFolder = 'src/app/orsel/foundation';
/** `plugins/withWebCapture.js` changes the source code of this package, so it needs a copy. */
const changedPackage = 'node_modules/react-native-webview';

const temporary = mkdtempSync(join(tmpdir(), 'lumora-prebuild-'));
const folder = join(temporary, 'project');
const copy = (path) => cpSync(join(root, path), join(folder, path), { recursive: true });

/** Changes all values, because a phone build rejects those of `settings.ts`. */
function writeSettings() {
  const { settings } = requireTs(join(root, settingsFolder, 'settings.ts'), import.meta.url);
  const json = JSON.stringify(settings, (_, value) => {
    if (typeof value === 'number') {
      return value + 1000;
    }
    return typeof value === 'string' && value ? `${value.replaceAll('.test', '.dev')}0` : value;
  });
  writeFileSync(
    join(folder, settingsFolder, 'settings.native.ts'),
    `export const settings = ${json};`,
  );
}

try {
  const paths = ['app.json', 'package.json', 'assets', 'modules', 'plugins', settingsFolder];
  [...paths, changedPackage].forEach(copy);
  // Node finds all other packages in the parent folder.
  symlinkSync(join(root, 'node_modules'), join(temporary, 'node_modules'), 'junction');
  writeSettings();
  writeFileSync(join(folder, 'plugins/root.cer'), rootCertificates[0]);
  const prebuild = [join(root, 'node_modules/expo/bin/cli'), 'prebuild', '--no-install'];
  execFileSync(process.execPath, prebuild, {
    cwd: folder,
    // Expo doesn't delete its own temporary files.
    env: { ...expoEnvironment(), TMPDIR: temporary, TEMP: temporary },
    stdio: 'inherit',
  });
} finally {
  rmSync(temporary, { recursive: true, force: true });
}
