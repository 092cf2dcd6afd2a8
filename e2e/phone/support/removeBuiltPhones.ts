import { rm } from 'node:fs/promises';
import { builtPhones } from './builtPhones';

/** After all journeys. */
export default () => rm(builtPhones(), { recursive: true, force: true });
