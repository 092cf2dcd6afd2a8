import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../../scripts/lib/chromium.cjs';
import { bundle } from './bundle';

export const builtAppFolder = () => process.env.BUILT_APP ?? '';

let temporaryFolder: string | undefined;

/**
 * Global setup: builds the app, unless the environment variable BUILT_APP names the folder of a build. Builds
 * it for development, because production builds don't log MobX warnings.
 */
export default async function build() {
  // Gives `waitUntil` a longer timeout, because journeys load the whole app.
  process.env.CI ||= 'true';
  process.env.CHROMIUM = findChromium();
  if (!builtAppFolder()) {
    temporaryFolder = mkdtempSync(join(tmpdir(), 'lumora-journeys-'));
    process.env.BUILT_APP = temporaryFolder;
    await bundle('.', 'web', temporaryFolder, '--dev');
  }
}

/** Deletes the build, unless its folder was passed in BUILT_APP. */
export async function removeBuild() {
  if (temporaryFolder) {
    await rm(temporaryFolder, { recursive: true, force: true });
  }
}
