// Checks that every file of the app imports only from its own floor or from one below. That nothing
// imports in a circle, and which packages are for whom, biome.json says.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';
import { root } from './lib/paths.mjs';

const areas = (names) => names.split(' ').map((name) => `src/app/orsel/${name}`);

/** From the ground up. A folder inside another may stand elsewhere. */
const floors = [
  ['the platform layer', ['src/platform']],
  ['the foundation', [...areas('foundation i18n'), 'src/app/components']],
  [
    'the services',
    areas(
      'cloud devices appwide lockchannel lockfamilies generallock sanitizer/logic purchase/logic',
    ),
  ],
  ['the screen frame', areas('framework')],
  [
    'the screens',
    areas(
      'account home webpages lockdetail remoteunlock temppassword remotesettings managemode binding lockusers sanitizer themes purchase',
    ),
  ],
  ['the shell', areas('shell')],
].flatMap(([name, folders], level) => folders.map((folder) => ({ folder, name, level })));
floors.sort((a, b) => b.folder.length - a.folder.length);

const floorOf = (path) => floors.find(({ folder }) => `${path}/`.startsWith(`${folder}/`));

const aliases = {
  '@orsel': 'src/app/orsel',
  '@components': 'src/app/components',
  '@platform': 'src/platform',
};

/** Where an import leads, also when it leads to a package. */
function target(file, written) {
  const [first, ...rest] = written.split('/');
  return join(
    first.startsWith('.') ? join(dirname(file), first) : (aliases[first] ?? first),
    ...rest,
  );
}

/** What a file names as its modules; the lint sees to it that all are written alike. */
const imports = /\b(?:from|import|require|module)[ (]+'([^']+)'/g;

// A test may build a whole road, from the simulated world up to a store.
const isForTests = (file) => /\.test\.tsx?$|\/testing\//.test(file);

const faults = [];
for (const entry of readdirSync(join(root, 'src'), { recursive: true })) {
  const file = join('src', entry.replaceAll('\\', '/'));
  if (!/\.tsx?$/.test(file) || isForTests(file)) {
    continue;
  }
  const own = floorOf(file);
  if (!own) {
    faults.push(`${file} stands on no floor`);
    continue;
  }
  for (const [, fileName] of readFileSync(join(root, file), 'utf8').matchAll(imports)) {
    const other = floorOf(target(file, fileName));
    if (other?.level > own.level) {
      faults.push(`${file} is in ${own.name} and must not lean on ${other.name}: ${fileName}`);
    }
  }
}
if (faults.length > 0) {
  console.error(faults.join('\n'));
  process.exitCode = 1;
}
