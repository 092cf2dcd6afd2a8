import { rm } from 'node:fs/promises';
import { bundleFolder } from './builtPhones';

/** Global teardown. Deletes the folder in BUILT_PHONES, even if the global setup didn't create it. */
export default () => rm(bundleFolder(), { recursive: true, force: true });
