import { HOUR } from '../../world/Clock';
import type { Lock } from './Lock';

/** Somebody sets the clock at the lock to the time here. */
export function setClock({ time, world }: Lock) {
  const hoursEast = -new Date(world.clock.now()).getTimezoneOffset() / 60;
  // Locks know whole hours only; the rest is set by hand.
  time.zone = Math.trunc(hoursEast);
  time.offset = (hoursEast % 1) * HOUR;
}
