import { getCurrentLocal } from '@orsel/i18n/strings';

/** For the names of days and months: zh-CN, zh-HK or en. */
export const languageTag = () => getCurrentLocal().replace('zh', 'zh-');

/** The first day of the month that lies so many months after (or before) the date's own. */
export const firstOfMonth = (date: Date, further = 0) =>
  new Date(date.getFullYear(), date.getMonth() + further, 1);

export const monthName = (date: Date) =>
  date.toLocaleDateString(languageTag(), { year: 'numeric', month: 'short' });

export const startOfDay = (date: Date) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate());

export const isSameDay = (a: Date, b: Date) => startOfDay(a).getTime() === startOfDay(b).getTime();

/** At noon, where no change of the clocks moves them to a neighbouring day. */
export function daysOfMonth(month: Date): Date[] {
  const year = month.getFullYear();
  const count = new Date(year, month.getMonth() + 1, 0).getDate();
  return Array.from({ length: count }, (_, day) => new Date(year, month.getMonth(), day + 1, 12));
}

/** Any one, from its Sunday. */
export const sampleWeek = () => Array.from({ length: 7 }, (_, day) => new Date(2023, 0, day + 1));
