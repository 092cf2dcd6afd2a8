import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/** Global teardown: deletes the build, even if you made it yourself and passed its folder in BUILT_APP. */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
