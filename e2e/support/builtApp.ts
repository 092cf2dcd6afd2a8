import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../../scripts/lib/chromium.cjs';
import { bundle } from './bundle';

/** Folder of the browser build. */
export const builtAppFolder = () => process.env.BUILT_APP ?? '';

/**
 * Global setup. Makes a development build of the app, because production builds don't log MobX warnings. If
 * the environment variable BUILT_APP names a folder with a build, that build is used instead.
 */
export default async function build() {
  // If CI is set, the helper `waitUntil` waits longer. Journeys need this, because they load the whole app.
  process.env.CI ||= 'true';
  process.env.CHROMIUM = findChromium();
  if (!builtAppFolder()) {
    process.env.BUILT_APP = mkdtempSync(join(tmpdir(), 'lumora-journeys-'));
    await bundle('.', 'web', builtAppFolder(), '--dev');
  }
}
