import { createHmac, randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';

/** The phone's key store and the cloud hold the same key; the app never sees it. */
const checkKey = perWorld(() => randomBytes(32));

/** The `chkval` of a text. */
export const checkValue = (world: Parameters<typeof checkKey>[0], text: string) =>
  createHmac('sha256', checkKey(world)).update(text).digest('hex');
