/** The same day of an earlier month; the last one of a month that has no such day. */
export function sixMonthsBefore(day: Date): Date {
  const year = day.getFullYear();
  const month = day.getMonth() - 6;
  const lastOfMonth = new Date(year, month + 1, 0).getDate();
  return new Date(year, month, Math.min(day.getDate(), lastOfMonth));
}
