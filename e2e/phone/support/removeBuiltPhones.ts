import { rm } from 'node:fs/promises';
import { bundleFolder } from './builtPhones';

/** Global teardown. Deletes the folder with the bundles, even if BUILT_PHONES was set before the tests. */
export default () => rm(bundleFolder(), { recursive: true, force: true });
