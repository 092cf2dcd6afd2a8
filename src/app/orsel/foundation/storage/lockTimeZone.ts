import { serverTime } from '@platform/serverTime';
import { currentUserSettings } from './currentUserSettings';

// Locks use local time, but report it only to a phone nearby, if at all. So the app stores the phone's time
// zone while it is near a lock, and assumes that the lock is in the same one.

const MINUTE = 60_000;
const DAY = 86_400_000;
/** After this time in another time zone, that one becomes the home time zone. */
const MAX_TRAVEL_MS = 14 * DAY;

/** The home time zone is stored like that of a lock, with this as the serial number. */
const HOME_KEY = '';
/**
 * Prefix for the serial number of a lock that has reported its clock. These clocks ignore daylight saving
 * time.
 */
const CLOCK_KEY_PREFIX = 'clock of ';

/** UTC offsets of the phone in minutes, one per month because of daylight saving time. */
function phoneUtcOffsets(): readonly number[] {
  const year = new Date().getFullYear();
  const months = Array.from({ length: 12 }, (_, month) => new Date(year, month, 15));
  return months.map((day) => -day.getTimezoneOffset());
}

/** Call this while the phone is near the lock. */
export function saveLockTimeZone(lockSn: string): void {
  currentUserSettings().setLockTimeZone(lockSn, [Date.now(), ...phoneUtcOffsets()]);
}

/**
 * Like `saveLockTimeZone`, for a lock that has reported its clock. If the clock shows 3 pm, `time` is the
 * timestamp of 3 pm in the phone's time zone.
 */
export function saveLockClock(lockSn: string, time: number): void {
  saveLockTimeZone(lockSn);
  // `serverTime` is right even if the phone's clock is wrong.
  const aheadOfLocalTimeMs = time - serverTime();
  // A larger difference means that the lock's clock was never set.
  if (Math.abs(aheadOfLocalTimeMs) < DAY) {
    // UTC offsets are multiples of 15 minutes.
    const utcOffset =
      Math.round(aheadOfLocalTimeMs / (15 * MINUTE)) * 15 - new Date().getTimezoneOffset();
    currentUserSettings().setLockTimeZone(CLOCK_KEY_PREFIX + lockSn, [Date.now(), utcOffset]);
  }
}

/**
 * Call this while the app is in use. Confirms the home time zone once a day, and replaces it after
 * `MAX_TRAVEL_MS` in another one.
 */
export async function saveHomeTimeZone(): Promise<void> {
  const [confirmedAt = 0, ...utcOffsets] = await currentUserSettings().getLockTimeZone(HOME_KEY);
  const isHomeZone = phoneUtcOffsets().every((offset, month) => offset === utcOffsets[month]);
  if (Date.now() - confirmedAt > (isHomeZone ? DAY : MAX_TRAVEL_MS)) {
    saveLockTimeZone(HOME_KEY);
  }
}

/**
 * Milliseconds by which the lock's local time is ahead of the phone's. 0 if the lock's time zone is unknown.
 */
export async function lockTimeOffsetMs(lockSn: string): Promise<number> {
  const [, utcOffset] = await currentUserSettings().getLockTimeZone(CLOCK_KEY_PREFIX + lockSn);
  if (utcOffset !== undefined) {
    return (utcOffset + new Date().getTimezoneOffset()) * MINUTE;
  }
  const [, ...utcOffsets] = await currentUserSettings().getLockTimeZone(lockSn);
  const month = new Date().getMonth();
  const phoneUtcOffset = phoneUtcOffsets()[month] ?? 0;
  return ((utcOffsets[month] ?? phoneUtcOffset) - phoneUtcOffset) * MINUTE;
}

/**
 * Like `lockTimeOffsetMs`, but assumes the home time zone if the lock's is unknown. Use it only for warnings:
 * a wrong guess must not lock the user out.
 */
export async function estimateLockTimeOffsetMs(lockSn: string): Promise<number> {
  const { length } = await currentUserSettings().getLockTimeZone(lockSn);
  return lockTimeOffsetMs(length > 0 ? lockSn : HOME_KEY);
}
