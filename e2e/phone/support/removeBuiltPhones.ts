import { rm } from 'node:fs/promises';
import { bundleFolder } from './builtPhones';

/** Global teardown. */
export default () => rm(bundleFolder(), { recursive: true, force: true });
