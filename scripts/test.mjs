// Runs all checks: types, layers, lint, the configuration of phone builds, unit tests, and end-to-end tests
// in a browser and with the phone bundles.
// `--changed`: only the quick checks, and the tests affected by changes since the last commit.
// `--unit`: only the unit tests.
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from './lib/chromium.cjs';
import { installPackages } from './lib/install.mjs';
import { root } from './lib/paths.mjs';
import { killAll, runNode } from './lib/processes.mjs';

installPackages();

const reports = mkdtempSync(join(tmpdir(), 'lumora-test-'));
const counts = { passed: 0, failed: 0 };
let hasFailedStep = false;

process.on('SIGINT', () => {
  killAll();
  process.exit(130);
});

async function runStep(title, args) {
  const { ok, output, seconds } = await runNode(args);
  console.log(`${ok ? '✓' : '✗'} ${title} (${seconds.toFixed(1)} s)`);
  if (!ok) {
    hasFailedStep = true;
    console.log(output);
  } else {
    printRetries(output);
  }
  return ok;
}

/** Prints the errors of tests that passed only on the second attempt. Jest reports these tests as passed. */
function printRetries(output) {
  const errors = output.match(/LOGGING RETRY ERRORS[\s\S]+?(?=\n(?:PASS|FAIL) )/g) ?? [];
  for (const error of errors) {
    console.log(`Passed only on the second attempt:\n${error}`);
  }
}

async function runJest(title, ...args) {
  const report = join(reports, `${title}.json`);
  await runStep(title, [
    'node_modules/jest/bin/jest.js',
    '--json',
    `--outputFile=${report}`,
    ...args,
  ]);
  try {
    const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(
      readFileSync(report, 'utf8'),
    );
    counts.passed += numPassedTests;
    // If a test file can't be loaded, Jest counts a failed suite, but no failed test.
    counts.failed += numFailedTests || numFailedTestSuites;
  } catch (error) {
    hasFailedStep = true;
    console.log(`${title}: no report (${error.message})`);
  }
}

const typeCheckArgs = (config) => [
  ...['node_modules/typescript/bin/tsc', '--noEmit', '-p', config],
  ...['--incremental', '--tsBuildInfoFile', `node_modules/.cache/${config}.tsbuildinfo`],
];

const checkCode = () => [
  runStep('types on the phone', typeCheckArgs('tsconfig.phone.json')),
  runStep('types in the browser', typeCheckArgs('tsconfig.json')),
  runStep('layers', ['scripts/layers.mjs']),
  runStep('lint', [
    'node_modules/@biomejs/biome/bin/biome',
    'ci',
    '--colors=off',
    '--max-diagnostics=50',
  ]),
];

async function checkAll() {
  // If Chromium is missing, this exits before the checks start.
  process.env.CHROMIUM = findChromium();
  // The journeys load the app from this folder.
  process.env.BUILT_APP = join(reports, 'app');
  const exportOptions = ['--platform', 'web', '--dev', '--output-dir', process.env.BUILT_APP];
  const [isBuilt] = await Promise.all([
    runStep('app for the browser', ['node_modules/expo/bin/cli', 'export', ...exportOptions]),
    ...checkCode(),
    runStep('native projects', ['scripts/prebuild.mjs']),
    runJest('phones', '--config', 'e2e/phone/jest.config.js'),
    runJest('tests'),
  ]);
  if (isBuilt) {
    await runJest('journeys', '--config', 'e2e/jest.config.js');
  }
}

/**
 * Lists the changed simulator and journey files for which Jest has selected no test. Most simulator files are
 * loaded by folder, so Jest doesn't know which tests use them.
 */
async function printUncoveredFiles() {
  const git = (...args) =>
    execFileSync('git', [...args, '--', 'simulator', 'e2e'], { cwd: root, encoding: 'utf8' });
  const changed = git('diff', '--name-only', '--relative', '--diff-filter=d', 'HEAD');
  const added = git('ls-files', '--others', '--exclude-standard');
  const files = `${changed}${added}`.split('\n').filter(Boolean);
  const uncovered = [];
  for (const file of files) {
    const listTests = ['node_modules/jest/bin/jest.js', '--listTests', '--findRelatedTests', file];
    if ((await runNode(listTests)).output.trim() === '') {
      uncovered.push(file);
    }
  }
  if (uncovered.length > 0) {
    console.log(`\nNo test was selected for these files:\n  ${uncovered.join('\n  ')}`);
    console.log('Run a test that uses them:');
    console.log('  npx jest PART_OF_ITS_NAME');
    console.log('  npx jest --config e2e/jest.config.js PART_OF_ITS_NAME   (a journey)');
  }
}

const isQuick = process.argv.includes('--changed');
if (!isQuick) {
  // All tests together keep the machine busy, so they get the longer timeouts of CI.
  process.env.CI ||= 'true';
}
if (isQuick) {
  await Promise.all([...checkCode(), runJest('tests', '--onlyChanged')]);
  await printUncoveredFiles();
} else if (process.argv.includes('--unit')) {
  await runJest('tests');
} else {
  await checkAll();
}

rmSync(reports, { recursive: true, force: true });
console.log(`\nTests: ${counts.passed} passed, ${counts.failed} failed`);
process.exit(hasFailedStep || counts.failed > 0 ? 1 : 0);
