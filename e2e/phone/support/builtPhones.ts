import { mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Script } from 'node:vm';
import { bundle } from '../../support/build';

/** Where the bundles of this run lie. */
export const builtPhones = () => process.env.BUILT_PHONES ?? '';

export function bundleFor(os: 'android' | 'ios', folder = builtPhones()): Script {
  const bundles = join(folder, '_expo/static/js', os);
  const [name = ''] = readdirSync(bundles);
  return new Script(readFileSync(join(bundles, name), 'utf8'), { filename: `${os}.js` });
}

/** Before all journeys, unless it is done. One after the other they share what both have in common. */
export default async function build() {
  if (!builtPhones()) {
    process.env.BUILT_PHONES = mkdtempSync(join(tmpdir(), 'lumora-phones-'));
    const both = ['--platform', 'ios', '--no-bytecode', '--no-minify'];
    await bundle('.', 'android', builtPhones(), ...both);
  }
}
