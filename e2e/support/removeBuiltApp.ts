import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/** Global teardown. Deletes the build, even if BUILT_APP was set before the tests, as `npm test` does. */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
