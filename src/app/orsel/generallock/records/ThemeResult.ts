/** `result` of a theme operation, in records and push notifications. Other values are failures. */
export const ThemeResult = {
  DONE: 0,
  PENDING: 100,
  CANCELLED: 101,
  /** The operation has replaced a theme that was still pending. */
  CHANGED: 102,
  TIMED_OUT: 103,
} as const;
