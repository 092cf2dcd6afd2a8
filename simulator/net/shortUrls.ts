import { randomBytes } from 'node:crypto';
import { settings } from '@orsel/foundation/settings';
import { perWorld } from '../world/perWorld';
import type { World } from '../world/World';

export const shortUrlPrefix = `${settings.platformUrl}/sc/to/`;

const urls = perWorld(() => new Map<string, string>());

/** Creates a short URL for a lock, which can't store long ones. */
export function createShortUrl(world: World, url: string): string {
  const short = shortUrlPrefix + randomBytes(4).toString('hex');
  urls(world).set(short, url);
  return short;
}

export const resolveShortUrl = (world: World, short: string) => urls(world).get(short);
