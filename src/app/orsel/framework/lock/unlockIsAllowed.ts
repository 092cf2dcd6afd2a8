import type { UserUnlockPeriod } from '@orsel/generallock/lockUsers';

/** One bit per day, starting with Monday. */
const EVERY_DAY = 127;

/**
 * True if the user may open the lock at this time. By design, a period that spans midnight never matches.
 * `offsetMs`: milliseconds by which the local time of the lock is ahead of the phone's.
 */
export function unlockIsAllowed(
  { extData: period }: { readonly extData: UserUnlockPeriod },
  offsetMs = 0,
): boolean {
  if (period.enabled !== 1) {
    return true;
  }
  const now = new Date();
  const lockTime = new Date(now.getTime() + offsetMs);
  return (
    isValidAt(now, period) && isAllowedDay(lockTime, period) && isAllowedTimeOfDay(lockTime, period)
  );
}

function isValidAt(now: Date, { effectiveTime, expireTime }: UserUnlockPeriod): boolean {
  const seconds = Math.floor(now.getTime() / 1000);
  return effectiveTime <= seconds && (expireTime === 0 || seconds < expireTime);
}

/** `repeatType` 1 limits access to the days in `repeatDays`. */
function isAllowedDay(lockTime: Date, { repeatType, repeatDays }: UserUnlockPeriod): boolean {
  const daysSinceMonday = (lockTime.getDay() + 6) % 7;
  return (
    repeatType !== 1 || repeatDays === EVERY_DAY || ((repeatDays >> daysSinceMonday) & 1) === 1
  );
}

/** `timeType` 0 allows the whole day. */
function isAllowedTimeOfDay(
  lockTime: Date,
  { timeType, startTime, endTime }: UserUnlockPeriod,
): boolean {
  const minute = lockTime.getHours() * 60 + lockTime.getMinutes();
  return timeType === 0 || (minuteOf(startTime) <= minute && minute < minuteOf(endTime));
}

function minuteOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return hours * 60 + minutes;
}
