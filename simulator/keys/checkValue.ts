import { createHmac, randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';

/** Shared by the phone's key store and the cloud. The app doesn't have it. */
const checkKey = perWorld(() => randomBytes(32));

/** Returns the `chkval` of a text. */
export const checkValue = (world: Parameters<typeof checkKey>[0], text: string) =>
  createHmac('sha256', checkKey(world)).update(text).digest('hex');
