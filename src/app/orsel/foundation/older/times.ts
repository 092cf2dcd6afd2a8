import { strings } from '@orsel/i18n/strings';
import { getMonthDay } from '../utils/DateTimeUtils';

const DAY = 24 * 60 * 60 * 1000;

/** Exactly 60 seconds, 60 minutes or 24 hours are not converted to the larger unit. */
export function formatSeconds(duration: number | string | null | undefined): string | 0 {
  if (!duration) {
    return 0;
  }
  let seconds = Math.trunc(Number(duration));
  let minutes = 0;
  let hours = 0;
  let days = 0;
  if (seconds > 60) {
    minutes = Math.floor(seconds / 60);
    seconds %= 60;
  }
  if (minutes > 60) {
    hours = Math.floor(minutes / 60);
    minutes %= 60;
  }
  if (hours > 24) {
    days = Math.floor(hours / 24);
    hours %= 24;
  }
  return [
    days > 0 && `${days}${strings('dataTimeStamp.dayTitle')}`,
    hours > 0 && `${hours}${strings('dataTimeStamp.hourTitle')}`,
    minutes > 0 && `${minutes}${strings('dataTimeStamp.minuteTitle')}`,
    seconds > 0 && `${seconds}${strings('dataTimeStamp.secondTitle')}`,
  ]
    .filter(Boolean)
    .join('');
}

export function isLeapYear(year: number): boolean {
  // Month 1 is February.
  return getMonthDay(year, 1) === 29;
}

/** Comparator for sorting "HH:mm" times. */
export function compareTimes(first: string, second: string): number {
  const [firstHour = 0, firstMinute = 0] = first.split(':').map(Number);
  const [secondHour = 0, secondMinute = 0] = second.split(':').map(Number);
  return firstHour - secondHour || firstMinute - secondMinute;
}

/** The current time in milliseconds, rounded down to a second. */
export function getStamp(): number {
  return Math.floor(Date.now() / 1000) * 1000;
}

export function get24HoursAgoTimestamp(): number {
  return Date.now() - DAY;
}
