import { serverTime } from '@platform/serverTime';
import { currentUserSettings } from './currentUserSettings';

// A lock goes by its own clock and tells its time zone only to a phone beside it. So the phone remembers
// what it showed there itself.

const MINUTE = 60_000;
const DAY = 86_400_000;
/** Who is away for longer lives there. */
const MAX_TRAVEL_MS = 14 * DAY;

/** In place of a serial: all locks that the phone has never been beside. Most of them are where it mostly is. */
const HOME_KEY = '';
/** Before the serial of a lock that has told its own clock, which knows no summer time. */
const CLOCK_KEY_PREFIX = 'clock of ';

/** Minutes by which the phone's time of day is ahead of UTC in each month, as summer time comes and goes. */
function phoneUtcOffsets(): readonly number[] {
  const year = new Date().getFullYear();
  const months = Array.from({ length: 12 }, (_, month) => new Date(year, month, 15));
  return months.map((day) => -day.getTimezoneOffset());
}

/** The phone is beside the lock: they show the same time of day. */
export function saveLockTimeZone(lockSn: string): void {
  currentUserSettings().setLockTimeZone(lockSn, [Date.now(), ...phoneUtcOffsets()]);
}

/** The same, and the lock has told its clock. `time`: the moment at which the phone's clock shows what the lock's does now. */
export function saveLockClock(lockSn: string, time: number): void {
  saveLockTimeZone(lockSn);
  const lead = time - serverTime();
  // One that is further off has never been set.
  if (Math.abs(lead) < DAY) {
    const ahead = Math.round(lead / (15 * MINUTE)) * 15 - new Date().getTimezoneOffset();
    currentUserSettings().setLockTimeZone(CLOCK_KEY_PREFIX + lockSn, [Date.now(), ahead]);
  }
}

/** The app is in use, wherever the phone is. */
export async function saveHomeTimeZone(): Promise<void> {
  const [time = 0, ...zone] = await currentUserSettings().getLockTimeZone(HOME_KEY);
  const isThere = phoneUtcOffsets().every((offset, month) => offset === zone[month]);
  if (Date.now() - time > (isThere ? DAY : MAX_TRAVEL_MS)) {
    saveLockTimeZone(HOME_KEY);
  }
}

/**
 * Milliseconds by which the time of day at the lock is ahead of the phone's. 0 while both show the same, and
 * when the phone has never been beside the lock.
 */
export async function lockTimeOffsetMs(lockSn: string): Promise<number> {
  const [, ahead] = await currentUserSettings().getLockTimeZone(CLOCK_KEY_PREFIX + lockSn);
  if (ahead !== undefined) {
    return (ahead + new Date().getTimezoneOffset()) * MINUTE;
  }
  const [, ...zone] = await currentUserSettings().getLockTimeZone(lockSn);
  const month = new Date().getMonth();
  const here = phoneUtcOffsets()[month] ?? 0;
  return ((zone[month] ?? here) - here) * MINUTE;
}

/**
 * The same for a warning, which may be needless: whoever comes to a lock for the first time may have travelled to
 * it, and isn't to be kept out by a guess.
 */
export async function estimateLockTimeOffsetMs(lockSn: string): Promise<number> {
  const { length } = await currentUserSettings().getLockTimeZone(lockSn);
  return lockTimeOffsetMs(length > 0 ? lockSn : HOME_KEY);
}
