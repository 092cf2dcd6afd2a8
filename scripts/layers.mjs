// Checks that the app's files import only from their own layer or a lower one.
// Biome checks circular imports and restricted packages (biome.json).
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';
import { root } from './lib/paths.mjs';

const areas = (names) => names.split(' ').map((name) => `src/app/orsel/${name}`);

/** From the lowest to the highest layer. The longest matching folder determines the layer of a file. */
const layers = [
  ['the platform layer', ['src/platform']],
  ['the foundation', [...areas('foundation i18n'), 'src/app/components']],
  [
    'the services',
    areas(
      'cloud devices appwide lockchannel lockfamilies generallock sanitizer/logic purchase/logic',
    ),
  ],
  ['the framework', areas('framework')],
  [
    'the screens',
    areas(
      'account home webpages lockdetail remoteunlock temppassword remotesettings managemode binding lockusers sanitizer themes purchase',
    ),
  ],
  ['the shell', areas('shell')],
].flatMap(([name, folders], level) => folders.map((folder) => ({ folder, name, level })));
layers.sort((a, b) => b.folder.length - a.folder.length);

const layerOf = (path) => layers.find(({ folder }) => `${path}/`.startsWith(`${folder}/`));

const aliases = {
  '@orsel': 'src/app/orsel',
  '@components': 'src/app/components',
  '@platform': 'src/platform',
};

/** Returns the path of an imported file, or the name of an imported package. */
function resolveImport(file, specifier) {
  const [first, ...rest] = specifier.split('/');
  return join(
    first.startsWith('.') ? join(dirname(file), first) : (aliases[first] ?? first),
    ...rest,
  );
}

/** Expects single quotes, which Biome ensures. */
const importPattern = /\b(?:from|import|require|module)[ (]+'([^']+)'/g;

// Tests may import from any layer.
const isForTests = (file) => /\.test\.tsx?$|\/testing\//.test(file);

const errors = [];
for (const entry of readdirSync(join(root, 'src'), { recursive: true })) {
  const file = join('src', entry.replaceAll('\\', '/'));
  if (!/\.tsx?$/.test(file) || isForTests(file)) {
    continue;
  }
  const layer = layerOf(file);
  if (!layer) {
    errors.push(`${file} belongs to no layer`);
    continue;
  }
  for (const [, specifier] of readFileSync(join(root, file), 'utf8').matchAll(importPattern)) {
    const importedLayer = layerOf(resolveImport(file, specifier));
    if (importedLayer?.level > layer.level) {
      errors.push(
        `${file} is in ${layer.name} and must not import from ${importedLayer.name}: ${specifier}`,
      );
    }
  }
}
if (errors.length > 0) {
  console.error(errors.join('\n'));
  process.exitCode = 1;
}
