import { getCurrentLocal } from '@orsel/i18n/strings';

/** BCP 47 tag for formatting dates: zh-CN, zh-HK or en. */
export const languageTag = () => getCurrentLocal().replace('zh', 'zh-');

export const firstOfMonth = (date: Date, offset = 0) =>
  new Date(date.getFullYear(), date.getMonth() + offset, 1);

export const monthName = (date: Date) =>
  date.toLocaleDateString(languageTag(), { year: 'numeric', month: 'short' });

export const startOfDay = (date: Date) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate());

export const isSameDay = (a: Date, b: Date) => startOfDay(a).getTime() === startOfDay(b).getTime();

/** The dates are at noon, so that a daylight saving change can't move them to another day. */
export function daysOfMonth(month: Date): Date[] {
  const year = month.getFullYear();
  const count = new Date(year, month.getMonth() + 1, 0).getDate();
  return Array.from({ length: count }, (_, day) => new Date(year, month.getMonth(), day + 1, 12));
}

/** A week from Sunday to Saturday, for the weekday names. January 1, 2023 was a Sunday. */
export const sampleWeek = () => Array.from({ length: 7 }, (_, day) => new Date(2023, 0, day + 1));
