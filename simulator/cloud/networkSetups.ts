import { randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';

/** How long a lock takes to report from its new network. */
const REPORT_DELAY_MS = 3000;

/** The setups that the app has begun, by their id, with the time at which their lock reports. */
export const networkSetups = perWorld(({ clock }) => {
  const reportsAt = new Map<string, number>();
  return {
    begin(): string {
      const id = randomBytes(8).toString('hex');
      reportsAt.set(id, Number.POSITIVE_INFINITY);
      return id;
    },
    markJoined(id: string) {
      if (reportsAt.has(id)) {
        reportsAt.set(id, clock.now() + REPORT_DELAY_MS);
      }
    },
    /** Undefined for a setup that nobody has begun. */
    isDone(id: string): boolean | undefined {
      const time = reportsAt.get(id);
      return time === undefined ? undefined : time <= clock.now();
    },
  };
});
