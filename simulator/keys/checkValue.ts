import { createHmac, randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

/** The secret for checksums. The phone's key store and the cloud share it, and the app can't read it. */
const checkKey = perWorld(() => randomBytes(32));

/** Returns the checksum (`chkval`) that the cloud requires in some requests. */
export const checkValueOf = (world: World, text: string) =>
  createHmac('sha256', checkKey(world)).update(text).digest('hex');
