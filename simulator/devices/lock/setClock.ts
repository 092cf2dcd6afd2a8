import { HOUR } from '../../world/Clock';
import type { Lock } from './Lock';

/** Sets the lock's clock to the local time of this computer. */
export function setClock({ time, world }: Lock) {
  const hoursEast = -new Date(world.clock.now()).getTimezoneOffset() / 60;
  // Locks only support time zones with whole hours. The remaining minutes become an offset of the clock.
  time.zone = Math.trunc(hoursEast);
  time.offset = (hoursEast % 1) * HOUR;
}
