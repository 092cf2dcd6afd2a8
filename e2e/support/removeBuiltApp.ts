import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/**
 * Global teardown. Deletes the browser build, even if BUILT_APP was already set when the journeys started.
 */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
