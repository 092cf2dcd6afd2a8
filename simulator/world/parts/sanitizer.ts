import type { DeviceRow } from '@orsel/home/devices/DeviceRow';
import { attachToCloud } from '../../devices/sanitizer/attachToCloud';
import { Sanitizer } from '../../devices/sanitizer/Sanitizer';
import { sanitizersAround } from '../../devices/sanitizer/sanitizersAround';
import { sanitizerRow } from '../../sample/devices';
import { sanitizers } from '../../sample/sanitizers';
import { worldPart } from '../WorldPart';

const [, inBase] = sanitizers;

declare module '../World' {
  interface World {
    /** Puts a sanitizer into the world, as the cloud lists it: one in its table base if not told. */
    sanitizer(row?: DeviceRow): Sanitizer;
  }
}

export const sanitizer = worldPart('sanitizer', (world) => (row = sanitizerRow(inBase)) => {
  const made = new Sanitizer(world, row);
  sanitizersAround(world).set(made.serial, made);
  attachToCloud(made);
  return made;
});
