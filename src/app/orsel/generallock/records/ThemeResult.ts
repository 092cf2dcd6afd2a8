/** `result` of a theme operation, in the records and in the push that tells it. Others are failures. */
export const ThemeResult = {
  DONE: 0,
  /** The lock has still to do it. */
  PENDING: 100,
  CANCELLED: 101,
  /** Asked for, in place of another theme that was on its way. */
  CHANGED: 102,
  TIMED_OUT: 103,
} as const;
