import { ownSettings } from './ownSettings';

// A lock goes by its own clock and tells its time zone only to a phone beside it. So the phone remembers
// what it showed there itself.

const MINUTE = 60_000;
const DAY = 86_400_000;
/** Who is away for longer lives there. */
const LONGEST_JOURNEY = 14 * DAY;

/** In place of a serial: all locks that the phone has never been beside. Most of them are where it mostly is. */
const OTHERS = '';

/** Minutes by which the phone's time of day is ahead of UTC at that moment. */
const offsetAt = (time: number) => -new Date(time).getTimezoneOffset();

/** The phone is beside the lock: they show the same time of day. */
export function noteBesideLock(lockSn: string): void {
  const time = Date.now();
  ownSettings().setTimeBesideLock(lockSn, [time, offsetAt(time)]);
}

/** The app is in use, wherever the phone is. */
export async function noteWhereabouts(): Promise<void> {
  const [time = 0, offset] = await ownSettings().getTimeBesideLock(OTHERS);
  const isThere = offsetAt(time) === offset;
  if (Date.now() - time > (isThere ? DAY : LONGEST_JOURNEY)) {
    noteBesideLock(OTHERS);
  }
}

/**
 * Milliseconds by which the time of day at the lock is ahead of the phone's. 0 while the phone is in the
 * same time zone, and when nobody knows.
 */
export async function leadOfLock(lockSn: string): Promise<number> {
  const settings = ownSettings();
  const known = await settings.getTimeBesideLock(lockSn);
  const [time, offset] = known.length > 0 ? known : await settings.getTimeBesideLock(OTHERS);
  // Summer time may have come since; that is no journey.
  const isAway = time !== undefined && offset !== undefined && offsetAt(time) !== offset;
  return isAway ? (offset - offsetAt(Date.now())) * MINUTE : 0;
}
