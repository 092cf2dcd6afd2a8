import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../../scripts/lib/chromium.cjs';
import { bundle } from './bundle';

export const builtAppFolder = () => process.env.BUILT_APP ?? '';

/**
 * Global setup: builds the app, unless the environment variable BUILT_APP names the folder of a build. Builds
 * it for development, because production builds don't log MobX warnings.
 */
export default async function build() {
  // Gives `waitUntil` a longer timeout, because journeys load the whole app.
  process.env.CI ||= 'true';
  process.env.CHROMIUM = findChromium();
  if (!builtAppFolder()) {
    process.env.BUILT_APP = mkdtempSync(join(tmpdir(), 'lumora-journeys-'));
    await bundle('.', 'web', builtAppFolder(), '--dev');
  }
}
