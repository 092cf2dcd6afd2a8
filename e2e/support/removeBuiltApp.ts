import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/**
 * Global teardown. Deletes the browser build, also if `npm test` or a developer has provided it in BUILT_APP.
 */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
