import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../../scripts/lib/chromium.cjs';
import { bundle } from './bundle';

/** Folder of the browser build. */
export const builtAppFolder = () => process.env.BUILT_APP ?? '';

/**
 * Global setup. Builds the app, unless the environment variable BUILT_APP names a folder with a build. This
 * is a development build, because production builds don't log MobX warnings.
 */
export default async function build() {
  // Selects the longer timeout of `waitUntil`, because a journey loads the whole app.
  process.env.CI ||= 'true';
  process.env.CHROMIUM = findChromium();
  if (!builtAppFolder()) {
    process.env.BUILT_APP = mkdtempSync(join(tmpdir(), 'lumora-journeys-'));
    await bundle('.', 'web', builtAppFolder(), '--dev');
  }
}
