// Runs all checks: types, lint, tests, and journeys through the app in a real browser.
// `--changed`: only the quick checks, and the tests affected by changes since the last commit.
// `--unit`: only the unit tests.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from './lib/chromium.cjs';
import { installPackages } from './lib/install.mjs';
import { endAll, runNode } from './lib/processes.mjs';

installPackages();

const reports = mkdtempSync(join(tmpdir(), 'lumora-test-'));
const counts = { passed: 0, failed: 0 };
let failed = false;

process.on('SIGINT', () => {
  endAll();
  process.exit(130);
});

async function step(title, args) {
  const { ok, output, seconds } = await runNode(args);
  console.log(`${ok ? '✓' : '✗'} ${title} (${seconds.toFixed(1)} s)`);
  if (!ok) {
    failed = true;
    console.log(output);
  }
  return ok;
}

async function jest(title, ...args) {
  const report = join(reports, `${title}.json`);
  await step(title, ['node_modules/jest/bin/jest.js', '--json', `--outputFile=${report}`, ...args]);
  try {
    const { numPassedTests, numFailedTests, numFailedTestSuites } = JSON.parse(
      readFileSync(report, 'utf8'),
    );
    counts.passed += numPassedTests;
    counts.failed += numFailedTests || numFailedTestSuites;
  } catch (error) {
    failed = true;
    console.log(`${title}: no report (${error.message})`);
  }
}

/** The compiler keeps the outcome of what doesn't change. */
const types = (config) => [
  ...['node_modules/typescript/bin/tsc', '--noEmit', '-p', config],
  ...['--incremental', '--tsBuildInfoFile', `node_modules/.cache/${config}.tsbuildinfo`],
];

const checkCode = () => [
  step('types on the phone', types('tsconfig.phone.json')),
  step('types in the browser', types('tsconfig.json')),
  step('floors', ['scripts/layers.mjs']),
  step('lint', [
    'node_modules/@biomejs/biome/bin/biome',
    'ci',
    '--colors=off',
    '--max-diagnostics=50',
  ]),
];

async function checkAll() {
  // Better missed now than after all other checks.
  process.env.CHROMIUM = findChromium();
  // The journeys take the app from there.
  process.env.BUILT_APP = join(reports, 'app');
  const app = ['--platform', 'web', '--dev', '--output-dir', process.env.BUILT_APP];
  const [isBuilt] = await Promise.all([
    step('app for the browser', ['node_modules/expo/bin/cli', 'export', ...app]),
    ...checkCode(),
    jest('phones', '--config', 'e2e/phone/jest.config.js'),
    jest('tests'),
  ]);
  if (isBuilt) {
    await jest('journeys', '--config', 'e2e/jest.config.js');
  }
}

const isQuick = process.argv.includes('--changed');
if (!isQuick) {
  // All tests together keep the machine busy, so they get the longer timeouts of CI.
  process.env.CI ||= 'true';
}
if (isQuick) {
  await Promise.all([...checkCode(), jest('tests', '--onlyChanged')]);
} else if (process.argv.includes('--unit')) {
  await jest('tests');
} else {
  await checkAll();
}

rmSync(reports, { recursive: true, force: true });
console.log(`\nTests: ${counts.passed} passed, ${counts.failed} failed`);
process.exit(failed || counts.failed > 0 ? 1 : 0);
