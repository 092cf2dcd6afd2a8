import { rm } from 'node:fs/promises';
import { builtPhones } from './builtPhones';

/** Global teardown. */
export default () => rm(builtPhones(), { recursive: true, force: true });
