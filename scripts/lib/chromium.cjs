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

/** On macOS and Windows, Chrome isn't in the path. */
function findInstalledChrome() {
  const { ProgramFiles = '', LOCALAPPDATA = '' } = process.env;
  const paths = {
    darwin: [
      '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
      '/Applications/Chromium.app/Contents/MacOS/Chromium',
    ],
    win32: [ProgramFiles, LOCALAPPDATA].map((folder) =>
      join(folder, 'Google/Chrome/Application/chrome.exe'),
    ),
  };
  return paths[process.platform]?.find((path) => existsSync(path));
}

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

/** Returns the path of the browser: from CHROMIUM, installed, or (as root on Debian) newly installed. */
exports.findChromium = () => {
  const chosen = process.env.CHROMIUM;
  if (chosen && !existsSync(chosen)) {
    exitWithError(`CHROMIUM names ${chosen}, which does not exist.`);
  }
  const found = chosen || findOnPath() || findInstalledChrome();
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
    findOnPath() ??
    exitWithError('This needs Chrome or Chromium: install it, or name its path in CHROMIUM.')
  );
};
