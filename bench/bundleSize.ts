import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

/**
 * Returns the size of the code that is loaded at the start, in kB: the page's compressed scripts, or the
 * phone's bundle.
 */
export function bundleSize(folder: string, platform: 'web' | 'android'): number {
  if (platform === 'android') {
    const bundles = join(folder, '_expo/static/js/android');
    const files = readdirSync(bundles).filter((file) => file.endsWith('.hbc'));
    return files.reduce((sum, file) => sum + statSync(join(bundles, file)).size, 0) / 1024;
  }
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map(([, path = '']) => path);
  return (
    scripts.reduce((sum, path) => sum + gzipSync(readFileSync(join(folder, path))).length, 0) / 1024
  );
}
