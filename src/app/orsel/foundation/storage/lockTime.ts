import { ownSettings } from './ownSettings';

// A lock goes by its own clock and tells its time zone only to a phone beside it. So the phone remembers
// what it showed there itself.

const MINUTE = 60_000;

/** Minutes by which the phone's time of day is ahead of UTC at that moment. */
const offsetAt = (time: number) => -new Date(time).getTimezoneOffset();

/** The phone is beside the lock: they show the same time of day. */
export function noteBesideLock(lockSn: string): void {
  const time = Date.now();
  ownSettings().setTimeBesideLock(lockSn, [time, offsetAt(time)]);
}

/**
 * Milliseconds by which the time of day at the lock is ahead of the phone's. 0 while the phone is in the
 * same time zone, and when it has never been there.
 */
export async function leadOfLock(lockSn: string): Promise<number> {
  const [time, offset] = await ownSettings().getTimeBesideLock(lockSn);
  // Summer time may have come since; that is no journey.
  const isAway = time !== undefined && offset !== undefined && offsetAt(time) !== offset;
  return isAway ? (offset - offsetAt(Date.now())) * MINUTE : 0;
}
