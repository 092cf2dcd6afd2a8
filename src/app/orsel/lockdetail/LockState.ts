import type { LockStatus } from '@orsel/generallock/lockStatus';

/** What the screen knows of the lock at the moment; what nobody has told is missing. */
export type LockState = Partial<LockStatus> & {
  /** The lock itself has still to be heard: this is what the list of devices told. */
  readonly isPlaceholder?: boolean;
};

/** The values of `door`. */
export const Door = { NOT_CLOSED: 0, LOCKED: 1, UNLOCKED: 2 } as const;

/** The values of `online`. */
export const Online = { OFFLINE: 0, ONLINE: 1, ASLEEP: 2 } as const;
