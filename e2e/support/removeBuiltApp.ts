import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/** Global teardown. Also deletes a folder that was given in BUILT_APP. */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
