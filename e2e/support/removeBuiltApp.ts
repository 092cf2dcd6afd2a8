import { rm } from 'node:fs/promises';
import { builtApp } from './builtApp';

/** After all journeys. */
export default () => rm(builtApp(), { recursive: true, force: true });
