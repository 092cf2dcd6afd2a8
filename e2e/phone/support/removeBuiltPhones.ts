import { rm } from 'node:fs/promises';
import { bundleFolder } from './builtPhones';

/**
 * Global teardown. Deletes the folder with the bundles, even if a developer has provided it in BUILT_PHONES.
 */
export default () => rm(bundleFolder(), { recursive: true, force: true });
