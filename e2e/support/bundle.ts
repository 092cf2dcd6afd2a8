import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expoEnvironment } from '../../scripts/lib/expoEnvironment.cjs';

const root = join(__dirname, '../..');

/** Builds the app in `appFolder`: for production, unless `options` contains `--dev`. */
export async function bundle(
  appFolder: string,
  platform: 'web' | 'android',
  outputFolder: string,
  ...options: string[]
) {
  const expo = join(root, 'node_modules/expo/bin/cli');
  await promisify(execFile)(
    process.execPath,
    [expo, 'export', '--platform', platform, '--output-dir', outputFolder, ...options],
    {
      cwd: join(root, appFolder),
      // The publisher's settings point to real servers, which don't exist in the simulated world.
      env: { ...expoEnvironment(), LUMORA_SETTINGS: 'development' },
      maxBuffer: 64 * 1024 * 1024,
    },
  );
}
