import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/** Global teardown: deletes the build, even if it was made by hand and named in BUILT_APP. */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
