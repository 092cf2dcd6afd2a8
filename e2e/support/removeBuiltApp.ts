import { rm } from 'node:fs/promises';
import { builtApp } from './builtApp';

/** Global teardown. */
export default () => rm(builtApp(), { recursive: true, force: true });
