import { randomBytes } from 'node:crypto';
import { perWorld } from '../world/perWorld';

/** Time until a lock in a new network reports to the cloud. */
const REPORT_DELAY_MS = 3000;

/** Network setups that the app has started, by ID. A setup is done when its lock reports to the cloud. */
export const networkSetups = perWorld(({ clock }) => {
  /** By the ID of the setup. Infinity until the lock has joined its network. */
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
    isDone(id: string): boolean | undefined {
      const time = reportsAt.get(id);
      return time === undefined ? undefined : time <= clock.now();
    },
  };
});
