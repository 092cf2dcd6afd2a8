import { rm } from 'node:fs/promises';
import { bundleFolder } from './builtPhones';

/** Global teardown. Also deletes a folder that was given in BUILT_PHONES. */
export default () => rm(bundleFolder(), { recursive: true, force: true });
