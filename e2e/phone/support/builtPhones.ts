import { mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Script } from 'node:vm';
import { bundle } from '../../support/bundle';

export const bundleFolder = () => process.env.BUILT_PHONES ?? '';

let temporaryFolder: string | undefined;

export function loadBundle(os: 'android' | 'ios', folder = bundleFolder()): Script {
  const bundles = join(folder, '_expo/static/js', os);
  const [name = ''] = readdirSync(bundles);
  return new Script(readFileSync(join(bundles, name), 'utf8'), { filename: `${os}.js` });
}

/**
 * Global setup. Bundles the app for both platforms, unless the environment variable BUILT_PHONES names a
 * folder with the bundles.
 */
export default async function build() {
  if (!bundleFolder()) {
    temporaryFolder = mkdtempSync(join(tmpdir(), 'lumora-phones-'));
    process.env.BUILT_PHONES = temporaryFolder;
    // Adds iOS to the same run, which is faster than a second run.
    const options = ['--platform', 'ios', '--no-bytecode', '--no-minify'];
    await bundle('.', 'android', temporaryFolder, ...options);
  }
}

/** Deletes the bundles, unless their folder was passed in BUILT_PHONES. */
export async function removeBundles() {
  if (temporaryFolder) {
    await rm(temporaryFolder, { recursive: true, force: true });
  }
}
