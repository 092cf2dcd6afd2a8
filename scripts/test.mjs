// Every check of the project: types, lint, tests, and journeys through the app in a real browser.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from './lib/chromium.cjs';
import { installPackages } from './lib/install.mjs';
import { endAll, runNode } from './lib/processes.mjs';

installPackages();

// Better missed now than after all other checks.
process.env.CHROMIUM = findChromium();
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

const tsc = 'node_modules/typescript/bin/tsc';
await Promise.all([
  step('types on the phone', [tsc, '--noEmit', '-p', 'tsconfig.json']),
  step('types in the browser', [tsc, '--noEmit', '-p', 'tsconfig.browser.json']),
  step('lint rules are up to date', ['scripts/lint-rules.mjs', '--check']),
  step('lint', ['node_modules/@biomejs/biome/bin/biome', 'ci', '--max-diagnostics=50']),
]);
await jest('tests');
await jest('journeys', '--config', 'e2e/jest.config.js');

rmSync(reports, { recursive: true, force: true });
console.log(`\nTests: ${counts.passed} passed, ${counts.failed} failed`);
process.exit(failed || counts.failed > 0 ? 1 : 0);
