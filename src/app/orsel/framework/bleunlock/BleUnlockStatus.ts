/** Seconds during which the handle of an unlocked door can be pressed. */
export const HANDLE_TIME_S = 5;

export const BleUnlockStatus = {
  NONE: 0,
  UNLOCKING: 1,
  UNLOCKED: 2,
  FAILED: 3,
  TIMED_OUT: 4,
} as const;

export type BleUnlockStatus = (typeof BleUnlockStatus)[keyof typeof BleUnlockStatus];
