import { rm } from 'node:fs/promises';
import { builtAppFolder } from './builtApp';

/** Global teardown. */
export default () => rm(builtAppFolder(), { recursive: true, force: true });
