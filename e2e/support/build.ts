import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expoEnvironment } from '../../scripts/lib/expoEnvironment.cjs';

const root = join(__dirname, '../..');

/** Bundles an app for the browser or for Android, as it would be published. */
export async function bundle(
  app: string,
  platform: 'web' | 'android',
  to: string,
  ...more: string[]
) {
  const expo = join(root, 'node_modules/expo/bin/cli');
  await promisify(execFile)(
    process.execPath,
    [expo, 'export', '--platform', platform, '--output-dir', to, ...more],
    {
      cwd: join(root, app),
      // A publisher's own settings lead to hosts that the simulated world doesn't have.
      env: { ...expoEnvironment(), LUMORA_SETTINGS: 'development' },
      maxBuffer: 64 * 1024 * 1024,
    },
  );
}
