import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './paths.mjs';

const installedHashFile = join(root, 'node_modules', '.installed-from');
/**
 * npm writes this file last. It is deleted before each installation, so it is missing after an incomplete
 * one.
 */
const completionMarker = join(root, 'node_modules', '.package-lock.json');

/** Installs the packages if package-lock.json has changed since the last installation. */
export function installPackages() {
  const packageLockHash = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  if (
    existsSync(installedHashFile) &&
    readFileSync(installedHashFile, 'utf8') === packageLockHash
  ) {
    return;
  }
  console.log('Installing packages …');
  // `install` only applies the changes. After an incomplete installation, `ci` starts again from scratch.
  const command = existsSync(completionMarker) ? 'install' : 'ci';
  rmSync(completionMarker, { force: true });
  // After Ctrl-C, npm undoes its changes. This script must keep running until npm has finished.
  const ignoreSignal = () => {};
  process.on('SIGINT', ignoreSignal);
  const { status } = spawnSync('npm', [command, '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  process.off('SIGINT', ignoreSignal);
  if (status !== 0) {
    console.error('The packages could not be installed. See the output of npm above.');
    process.exit(1);
  }
  writeFileSync(installedHashFile, packageLockHash);
}
