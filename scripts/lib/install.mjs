import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './paths.mjs';

const stamp = join(root, 'node_modules', '.installed-from');
/** npm writes this file last, so without it an installation has never come to its end. */
const record = join(root, 'node_modules', '.package-lock.json');

/** Installs the packages when the lock file has changed since they were last installed. */
export function installPackages() {
  const wanted = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) {
    return;
  }
  console.log('Installing packages …');
  const command = existsSync(record) ? 'install' : 'ci';
  rmSync(record, { force: true });
  // When it is interrupted, npm takes back what it has done: that must not go on behind our back.
  const waitForNpm = () => {};
  process.on('SIGINT', waitForNpm);
  const { status } = spawnSync('npm', [command, '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  process.off('SIGINT', waitForNpm);
  if (status !== 0) {
    console.error('The packages are not installed; npm says why above.');
    process.exit(1);
  }
  writeFileSync(stamp, wanted);
}
