const { spawnSync } = require('node:child_process');
const { existsSync } = require('node:fs');
const { delimiter, join } = require('node:path');

// In order of preference. The headless shell reduces the CPU time of the end-to-end tests by a fifth.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

const findOnPath = () =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)))
    .find((path) => existsSync(path));

const canInstall = () => process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');

function aptGet(...args) {
  spawnSync('apt-get', args, {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  });
}

/** @returns {never} */
function exitWithError(message) {
  console.error(message);
  process.exit(1);
}

/** Returns the path of the browser: from CHROMIUM, from PATH, or (as root on Debian) newly installed. */
exports.findChromium = () => {
  const chosen = process.env.CHROMIUM;
  if (chosen && !existsSync(chosen)) {
    exitWithError(`CHROMIUM names ${chosen}, which does not exist.`);
  }
  const found = chosen || findOnPath();
  if (found) {
    return found;
  }
  if (canInstall()) {
    console.log('Installing Chromium …');
    aptGet('update');
    // Some Debian versions have no package for the headless shell.
    for (const browser of names.slice(0, 2)) {
      if (!findOnPath()) {
        aptGet('install', '-y', '--no-install-recommends', browser, 'fonts-noto-cjk');
      }
    }
  }
  return (
    findOnPath() ?? exitWithError('This needs Chromium: install it, or name its path in CHROMIUM.')
  );
};
