// Writes biome.json. Biome's overrides replace each other, so each folder's list of banned imports
// has to be whole; here it is put together from the floors of the house.
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

const orsel = 'src/app/orsel';

/** From the ground up. A file imports from its own floor or from one below. */
const floors = [
  { name: 'the platform layer', folders: ['src/platform'] },
  {
    name: 'the foundation',
    folders: [`${orsel}/foundation`, `${orsel}/i18n`, 'src/app/components'],
  },
  {
    name: 'the services',
    folders: [
      `${orsel}/cloud`,
      `${orsel}/lockchannel`,
      `${orsel}/lockfamilies`,
      `${orsel}/generallock`,
      `${orsel}/sanitizer/logic`,
      `${orsel}/home/devices`,
      `${orsel}/purchase/controller`,
    ],
  },
  { name: 'the screen frame', folders: [`${orsel}/framework`] },
  {
    name: 'the screens',
    folders: [
      `${orsel}/account`,
      `${orsel}/home`,
      `${orsel}/webpages`,
      `${orsel}/lockdetail`,
      `${orsel}/remoteunlock`,
      `${orsel}/managemode`,
      `${orsel}/binding`,
      `${orsel}/lockusers`,
      `${orsel}/sanitizer/screens`,
      `${orsel}/sanitizer/settings`,
      `${orsel}/themes`,
      `${orsel}/purchase`,
    ],
  },
  { name: 'the shell', folders: [`${orsel}/foundation/shell`] },
];

const nativePackages = [
  'expo-*',
  'react-native-agora',
  'react-native-ble-plx',
  'react-native-mmkv',
  'react-native-ssl-pinning',
  'react-native-tcp-socket',
  'react-native-webview',
  '@react-native-community/*',
  'mqtt',
  'sql.js',
];

/** The import as it is written: by alias, or relative and so ending in the folder's own path. */
function spelled(folder) {
  const alias = folder
    .replace(`${orsel}/`, '@orsel/')
    .replace('src/app/components', '@components')
    .replace('src/platform', '@platform');
  return [alias, `${alias}/**`];
}

const within = (inner, outer) => inner !== outer && inner.startsWith(`${outer}/`);

/** Bans every floor above; a folder inside a banned one that lies on an allowed floor stays open. */
function upperFloors(level) {
  const allowed = floors.slice(0, level + 1).flatMap((floor) => floor.folders);
  return floors.slice(level + 1).map((floor) => {
    const open = allowed.filter((folder) => floor.folders.some((banned) => within(folder, banned)));
    return {
      group: [
        ...floor.folders.flatMap(spelled),
        ...open.flatMap(spelled).map((path) => `!${path}`),
      ],
      message: `This file stands below ${floor.name} and must not lean on it (see "The floors" in README.md).`,
    };
  });
}

function restrictedImports(patterns, { phoneOnly = true } = {}) {
  const options = { patterns };
  if (phoneOnly) {
    options.paths = {
      'react-native': {
        importNames: ['Platform', 'BackHandler', 'NativeModules', 'Text', 'TextInput'],
        message:
          'Text and TextInput are in @components; which phone it is, and its keys, src/platform tells.',
      },
      '@mdi/js': { message: 'It brings 7,000 icons. Name the icon in scripts/icons.mjs instead.' },
    };
    options.patterns = [
      ...patterns,
      { group: ['@simulator/**'], message: 'The app does not know the simulated world; tests do.' },
      { group: nativePackages, message: 'Phone facilities are reached through src/platform.' },
    ];
  }
  return { linter: { rules: { style: { noRestrictedImports: { level: 'error', options } } } } };
}

const overrides = floors.flatMap((floor, level) =>
  floor.folders.map((folder) => ({
    // A folder's own list must come after that of the folder around it.
    depth: folder.split('/').length,
    includes: [`${folder}/**`],
    ...restrictedImports(upperFloors(level), { phoneOnly: level > 0 }),
  })),
);
overrides.sort((a, b) => a.depth - b.depth);

const config = {
  $schema: './node_modules/@biomejs/biome/configuration_schema.json',
  vcs: { enabled: true, clientKind: 'git', useIgnoreFile: true },
  files: { includes: ['**', '!**/*.html', '!package-lock.json', '!**/*.generated.ts'] },
  formatter: { indentStyle: 'space', lineWidth: 100 },
  // As JSON.stringify writes it, so that this very file is well formatted too.
  json: { formatter: { expand: 'always' } },
  javascript: { formatter: { quoteStyle: 'single' } },
  assist: { actions: { source: { organizeImports: 'on' } } },
  linter: {
    rules: {
      preset: 'recommended',
      correctness: { noUnusedImports: 'error', noUnusedVariables: 'error' },
      style: {
        useImportType: 'error',
        noNonNullAssertion: 'error',
        // "biome check --write" puts the braces.
        useBlockStatements: { level: 'error', fix: 'safe' },
      },
      suspicious: {
        noExplicitAny: 'error',
        noImportCycles: { level: 'error', options: { ignoreTypes: false } },
      },
      complexity: { noStaticOnlyClass: 'off' },
    },
  },
  overrides: [
    ...overrides.map(({ depth, ...override }) => override),
    {
      // The two that everyone uses in place of React Native's own.
      includes: ['src/app/components/Text.tsx', 'src/app/components/TextInput.tsx'],
      ...restrictedImports([], { phoneOnly: false }),
    },
    // A test may build a whole road, from the simulated world up to a store.
    {
      includes: ['src/**/*.test.ts', 'src/**/*.test.tsx', 'src/**/testing/**'],
      ...restrictedImports([], { phoneOnly: false }),
    },
    {
      // The stand-in world may know the app's tables and types, nothing that runs on a phone.
      includes: ['simulator/**'],
      ...restrictedImports(
        [
          {
            group: [
              '@orsel/framework/**',
              '@orsel/*/screens/**',
              '@platform/**',
              '!@platform/native/**',
              '!@platform/*.types',
              '!@platform/simulated/**',
              '@components/**',
            ],
            message: 'The simulator reads only tables and types of the app.',
          },
        ],
        { phoneOnly: false },
      ),
    },
  ],
};

const text = `${JSON.stringify(config, null, 2)}\n`;
const file = new URL('../biome.json', import.meta.url);
if (process.argv.includes('--check')) {
  if (!existsSync(file) || readFileSync(file, 'utf8') !== text) {
    console.error('biome.json is out of date: run "node scripts/lint-rules.mjs".');
    process.exit(1);
  }
} else {
  writeFileSync(file, text);
}
