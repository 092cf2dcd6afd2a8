import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findChromium } from '../../scripts/lib/chromium.cjs';
import { bundle } from './build';

/** Where the journeys of this run find the app. */
export const builtApp = () => process.env.BUILT_APP ?? '';

/**
 * Before all journeys, unless the app is built already. A development build, so that MobX's warnings
 * are heard.
 */
export default async function build() {
  // A journey waits for the whole app, which takes longer than a screen alone.
  process.env.CI ||= 'true';
  process.env.CHROMIUM = findChromium();
  if (!builtApp()) {
    process.env.BUILT_APP = mkdtempSync(join(tmpdir(), 'lumora-journeys-'));
    await bundle('.', 'web', builtApp(), '--dev');
  }
}
