import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';

const root = join(__dirname, '../..');

/** Bundles an app for the browser or for Android, as it would be published. */
export async function bundle(
  app: string,
  platform: 'web' | 'android',
  to: string,
  ...more: string[]
) {
  const { CI, ...environment } = process.env;
  const expo = join(root, 'node_modules/expo/bin/cli');
  await promisify(execFile)(
    process.execPath,
    [expo, 'export', '--platform', platform, '--output-dir', to, ...more],
    {
      cwd: join(root, app),
      // Expo must not ask the network for news, and fails on a CI that is set to an empty text.
      env: { ...environment, ...(CI ? { CI } : {}), EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
      maxBuffer: 64 * 1024 * 1024,
    },
  );
}
