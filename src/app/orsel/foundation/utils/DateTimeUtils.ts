import { strings } from '@orsel/i18n/strings';
import { type DateLike, dateFormat, parseLocalTime, toDate } from './dateFormat';
import { twoDigits } from './twoDigits';

const DAY = 24 * 60 * 60 * 1000;

type RelativeDay = 'otherYear' | 'thisYear' | 'beforeYesterday' | 'yesterday' | 'today';

/** Later days of this year count as today: a device's clock may run ahead of the phone's. */
function relativeDay(date: Date): RelativeDay {
  const now = new Date();
  if (date.getFullYear() !== now.getFullYear()) {
    return 'otherYear';
  }
  // In UTC every day has 24 hours.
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

/** The day in Chinese words, whatever the locale. Callers look for "今天" in it. */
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

/** The day, in words while it is near, with the clock time. */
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

/** The time stamp of a local "yyyy-MM-dd hh:mm:ss"; not-a-number for a text that is no date. */
export function getStampByData(text: string): number {
  return parseLocalTime(text.slice(0, 19)).getTime();
}

/** The number of days of a month, which is counted from 0. */
export function getMonthDay(year: number, month: number): number {
  return new Date(year, month + 1, 0).getDate();
}

export const getAllTime = (time: DateLike) => dateFormat(time, 'yyyy.M.d hh:mm:ss');
export const timestampToDate = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd hh:mm');
export const timestampToDate2 = (time: DateLike) => dateFormat(time, 'yyyy/MM/dd hh:mm');
export const timestampToDate3 = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd');
export const timestampToDate4 = (time: DateLike) => dateFormat(time, 'yyyy.MM.dd');
export const timestampToDateYMD = timestampToDate3;
export const timestampToDateYMDHMS = (time: DateLike) => dateFormat(time, 'yyyy-MM-dd hh:mm:ss');
export const getHourAndMinTime = (time: DateLike) => dateFormat(time, 'hh:mm');
export const getHourTime = (time: DateLike) => dateFormat(time, 'hh:mm:ss');

export function dateToDate(time: DateLike | null | undefined): string | undefined {
  return time ? timestampToDate(time) : undefined;
}

/** Takes seconds, in spite of its name, and writes "mm:ss"; whole hours are dropped. */
export function millisecondToTime(seconds: number): string {
  return `${twoDigits(Math.floor(seconds / 60) % 60)}:${twoDigits(seconds % 60)}`;
}

/** A lock's time zone in whole hours: bits 3 to 6 of the byte, bit 7 for west of UTC. */
export function getTimeXone(byte: number): number {
  const hours = (byte & 0x78) >> 3;
  return byte & 0x80 ? -hours : hours;
}
