import { strings } from '@orsel/i18n/strings';
import { type DateLike, dateFormat, parseLocalTime, toDate } from './dateFormat';
import { twoDigits } from './twoDigits';

const DAY = 24 * 60 * 60 * 1000;

type RelativeDay = 'otherYear' | 'thisYear' | 'beforeYesterday' | 'yesterday' | 'today';

/** Future dates in this year count as today, because a device's clock may be ahead of the phone's. */
function relativeDay(date: Date): RelativeDay {
  const now = new Date();
  if (date.getFullYear() !== now.getFullYear()) {
    return 'otherYear';
  }
  // Uses UTC, because local days may have 23 or 25 hours.
  const dayNumber = (day: Date) => Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) / DAY;
  const daysAgo = dayNumber(now) - dayNumber(date);
  if (daysAgo > 2) {
    return 'thisYear';
  }
  if (daysAgo === 2) {
    return 'beforeYesterday';
  }
  return daysAgo === 1 ? 'yesterday' : 'today';
}

const relativeDayTitles = {
  beforeYesterday: 'dataTimeStamp.beforeYesterdayTitle',
  yesterday: 'dataTimeStamp.yesterdayTitle',
  today: 'dataTimeStamp.todayTitle',
} as const;

/** Returns the day without the time, e.g. "昨天 ". For headings on screens that are always in Chinese. */
export function getMonthAndDayTime(time: DateLike): string {
  switch (relativeDay(toDate(time))) {
    case 'otherYear':
      return dateFormat(time, 'yyyy年MM月dd日');
    case 'thisYear':
      return dateFormat(time, 'MM月dd日');
    case 'beforeYesterday':
      return '前天 ';
    case 'yesterday':
      return '昨天 ';
    case 'today':
      return '今天 ';
  }
}

/** Returns the day without the time, in the app's language, e.g. "Yesterday". */
export function getMonthAndDayTimeI18n(time: DateLike): string {
  const day = relativeDay(toDate(time));
  const parts = { month: dateFormat(time, 'MM'), day: dateFormat(time, 'dd') };
  if (day === 'otherYear') {
    const year = dateFormat(time, 'yyyy');
    return strings('dataTimeStamp.yearMonthDayTitle', { year, ...parts });
  }
  if (day === 'thisYear') {
    return strings('dataTimeStamp.monthDayTitle', parts);
  }
  return strings(relativeDayTitles[day]);
}

/**
 * Returns the day and the time, with recent days in words, e.g. "昨天 23:59:01". Only for Chinese screens: in
 * English, there is no space after the word.
 */
export function timesub(time: DateLike): string {
  const day = relativeDay(toDate(time));
  if (day === 'otherYear') {
    return timestampToDateYMDHMS(time);
  }
  if (day === 'thisYear') {
    return dateFormat(time, 'MM-dd hh:mm:ss');
  }
  return `${strings(relativeDayTitles[day])}${getHourTime(time)}`;
}

/** Parses a local "yyyy-MM-dd hh:mm:ss" and ignores fractions of a second. Returns NaN if it is invalid. */
export function getStampByData(text: string): number {
  return parseLocalTime(text.slice(0, 19)).getTime();
}

/** Returns the number of days of a month. January is 0. */
export function getMonthDay(year: number, month: number): number {
  return new Date(year, month + 1, 0).getDate();
}

// Numeric formats. In new code, use `timestampToDate` and `timestampToDate3`.

/** "2024.3.5 09:07:03" */
export const getAllTime = (time: DateLike) => dateFormat(time, 'yyyy.M.d hh:mm:ss');
/** "2024-03-05 09:07" */
export const timestampToDate = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd hh:mm');
/** "2024/03/05 09:07" */
export const timestampToDate2 = (time: DateLike) => dateFormat(time, 'yyyy/MM/dd hh:mm');
/** "2024-03-05" */
export const timestampToDate3 = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd');
/** "2024.03.05" */
export const timestampToDate4 = (time: DateLike) => dateFormat(time, 'yyyy.MM.dd');
/** "2024-03-05" */
export const timestampToDateYMD = timestampToDate3;
/** "2024-03-05 09:07:03" */
export const timestampToDateYMDHMS = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd hh:mm:ss');
/** "09:07" */
export const getHourAndMinTime = (time: DateLike) => dateFormat(time, 'hh:mm');
/** "09:07:03" */
export const getHourTime = (time: DateLike) => dateFormat(time, 'hh:mm:ss');

/** Like `timestampToDate`, but accepts a missing time. */
export function dateToDate(time: DateLike | null | undefined): string | undefined {
  return time ? timestampToDate(time) : undefined;
}

/** Takes seconds, despite its name. Returns "mm:ss", without full hours. */
export function millisecondToTime(seconds: number): string {
  return `${twoDigits(Math.floor(seconds / 60) % 60)}:${twoDigits(seconds % 60)}`;
}

/** Decodes a lock's time zone to whole hours. Bits 3 to 6 are the hours; bit 7 means west of UTC. */
export function getTimeXone(byte: number): number {
  const hours = (byte & 0x78) >> 3;
  return byte & 0x80 ? -hours : hours;
}
