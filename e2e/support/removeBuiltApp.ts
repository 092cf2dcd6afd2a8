import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/**
 * Global teardown. Deletes the folder in BUILT_APP, even if `npm test` created it and not the global setup.
 */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
