/** Returns the same day six months earlier, or the last day if that month is too short. */
export function sixMonthsBefore(day: Date): Date {
  const year = day.getFullYear();
  const month = day.getMonth() - 6;
  const lastOfMonth = new Date(year, month + 1, 0).getDate();
  return new Date(year, month, Math.min(day.getDate(), lastOfMonth));
}
